#pragma once
#include <optional>
#include <string>

#include "engine/core/Log.h"

namespace engine {

// Something is wrong with the files on this device, and only the player can put it right.
struct FileTrouble {
    enum Kind {
        diskFull,
        cannotWrite,      // no right to, or the disk fails
        locked,           // by another program
        alreadyRunning,   // another game uses the player's folder
        fileDamaged,      // found while it was in use
        settingsDamaged,  // set aside; the game goes on without them
        accountDamaged,   // set aside; the player begins anew
        contentDamaged,   // or missing
    };
    Kind kind;
    std::string path;            // of the file or folder that it is about
    bool b_sessionLost = false;  // the backend could not do what it was asked
};

struct StorageError : Error {
    StorageError(FileTrouble trouble, const std::string& text) : Error(text), trouble(std::move(trouble)) {}
    FileTrouble trouble;
};

// Troubles wait here, one of each kind, until the game has told the player. Any thread may note one.
namespace FileTroubles {

void Note(FileTrouble trouble);
std::optional<FileTrouble> First();
void Forget(FileTrouble::Kind kind);
void Clear();

}  // namespace FileTroubles
}  // namespace engine
