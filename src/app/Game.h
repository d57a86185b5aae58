#pragma once
#include <memory>
#include <optional>
#include <string>

namespace engine {
class FolderLock;
}

namespace MyGame {

namespace Backend {
class LocalBackend;
}

// The running game: it begins in the login scene when this is made, and ends with it. Its frames are up to
// whoever made it.
class Game {
public:
    struct Setup {
        std::string content;           // folder of the packed bundles
        std::string data;              // of the player; empty: one that goes with the program
        std::string cache;             // the same for what may be deleted at any time
        std::string language;          // empty: the player's choice, else that of the device
        std::optional<uint64_t> seed;  // for a run that must repeat
        bool b_keepLog = false;        // in the player's folder
    };
    // Trouble with the player's folder or the content is told on screen. Raises an error only when too little
    // of the content is left for that.
    explicit Game(const Setup& setup);
    ~Game();  // what the game sends as it ends still reaches the backend

    static bool IsOver();  // it could not start, and the player has read why

private:
    std::unique_ptr<engine::FolderLock> playerFolder;
    std::unique_ptr<Backend::LocalBackend> backend;
};

}  // namespace MyGame
