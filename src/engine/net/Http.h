#pragma once

namespace engine::Http {

void Poll();

}  // namespace engine::Http
