#pragma once
#include <doctest/doctest.h>

#include "engine/drive/Troubles.h"
#include "engine/services/Device.h"

// From here to the end of the case, warnings and errors that contain this text do not fail it.
inline void ExpectTrouble(std::string part) { engine::Troubles::Announce(std::move(part)); }

// The folder into which `./check` has packed `assets`.
inline std::string PackedContent() { return engine::Device::ProgramFolder() + "/content"; }
