#pragma once
#include <string>

namespace engine {

// Makes a folder private to its user and keeps other programs that ask the same way out of it, until this
// object or its process ends. What stands in the way is noted as a trouble.
class FolderLock {
public:
    explicit FolderLock(const std::string& path);  // creates a missing folder
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

    bool IsHeld() const { return b_held; }

private:
    int folder = -1;
    bool b_held = false;
};

}  // namespace engine
