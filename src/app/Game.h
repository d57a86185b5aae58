#pragma once
#include <memory>
#include <optional>
#include <string>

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
    };
    // Raises an error when the content is missing or the player's folder cannot be used.
    explicit Game(const Setup& setup);
    ~Game();

private:
    std::unique_ptr<Backend::LocalBackend> backend;
};

}  // namespace MyGame
