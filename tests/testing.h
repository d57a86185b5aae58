#pragma once
#include <doctest/doctest.h>
#include <unistd.h>

#include <filesystem>

#include "engine/drive/Troubles.h"
#include "engine/services/Device.h"

// From here to the end of the case, warnings and errors that contain this text do not fail it.
inline void ExpectTrouble(std::string part) { engine::Troubles::Announce(std::move(part)); }

// The folder into which `./check` has packed `assets`.
inline std::string PackedContent() { return engine::Device::ProgramFolder() + "/content"; }

// A path for this process alone, where nothing is: a process of the same number may have been killed before.
inline std::filesystem::path FreshFolder(const std::string& name)
{
    const auto folder = std::filesystem::temp_directory_path() / (name + "_" + std::to_string(getpid()));
    std::filesystem::remove_all(folder);
    return folder;
}
