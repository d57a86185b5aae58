#include "engine/storage/FolderLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>

#include "engine/storage/FileTroubles.h"
#include "engine/storage/Files.h"

namespace engine {

// The lock lies on the folder itself, which takes no room on a full disk.
FolderLock::FolderLock(const std::string& path)
{
    Files::CreateFolders(path);
    folder = open(path.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (folder < 0 || access(path.c_str(), W_OK) != 0) {
        FileTroubles::Note({Files::IsDiskFull(path) ? FileTrouble::diskFull : FileTrouble::cannotWrite, path});
        return;
    }
    // A file system without locks must not keep the player out.
    if (flock(folder, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
        FileTroubles::Note({FileTrouble::alreadyRunning, path});
        return;
    }
    b_held = true;

    // A folder that is meant for all users stays so.
    if (struct stat status{}; fstat(folder, &status) == 0 && !(status.st_mode & S_ISVTX)) fchmod(folder, S_IRWXU);
}

FolderLock::~FolderLock()
{
    if (folder >= 0) close(folder);
}

}  // namespace engine
