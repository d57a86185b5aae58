#include "engine/net/Http.h"

namespace engine::Http {

void Poll() {}

}  // namespace engine::Http
