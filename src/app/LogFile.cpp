/*
 * Sets up the default logger, first with the terminal, which needs no folder, and then with the
 * file, so that trouble with opening the file can already be told.
 */
#include "app/LogFile.h"

#include <spdlog/sinks/basic_file_sink.h>
#include <spdlog/sinks/stdout_color_sinks.h>
#include <spdlog/spdlog.h>

#include <cstdio>

#include "engine/core/Log.h"
#include "engine/storage/Files.h"

namespace MyGame {

void KeepLog(const std::string& folder)
{
    const auto terminal = std::make_shared<spdlog::sinks::stderr_color_sink_mt>();
    terminal->set_level(spdlog::level::warn);
    const auto logger = std::make_shared<spdlog::logger>("", terminal);
    logger->flush_on(spdlog::level::warn);
    spdlog::set_default_logger(logger);
    if (folder.empty()) return;

    const std::string path = folder + "/log.txt";
    // Only a log with something in it replaces the previous one; an empty one would wipe it out
    // for nothing.
    if (engine::Files::Length(path) > 0) std::rename(path.c_str(), (folder + "/log.previous.txt").c_str());
    engine::Guarded("opening the log", [&] {
        logger->sinks().push_back(std::make_shared<spdlog::sinks::basic_file_sink_mt>(path, true));
    });
}

}  // namespace MyGame
