/*
 * Keeps named secrets in a key-value file, sealed with a key that lies in a file of its own. Save
 * stores a fresh nonce followed by the sealed text, and Load cuts the two apart again and opens
 * the text. Both get the key from DeviceKey, which makes one when there is none; what was sealed
 * under a lost key can no longer be opened.
 */
#include "engine/storage/Credentials.h"

#include <fcntl.h>
#include <sodium.h>
#include <unistd.h>

#include "engine/storage/FileTroubles.h"
#include "engine/storage/Files.h"
#include "engine/storage/KeyValueFile.h"
#include "engine/text/Hash.h"

namespace engine::Credentials {

static KeyValueFile& Kept()
{
    static KeyValueFile file("credentials.db");
    return file;
}

static const unsigned char* Bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }
static unsigned char* Bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

// None when it can neither be read nor kept.
static std::optional<std::string> DeviceKey()
{
    const std::string path = Files::PathIn(Files::Where().data, "device.key");
    // A file of any other length is no key and is replaced below, unless the storage is read-only.
    if (Files::Length(path) == crypto_secretbox_KEYBYTES) return Files::Read(path);
    if (Files::Where().b_readOnly) return std::nullopt;

    const std::string key = SecretBytes(crypto_secretbox_KEYBYTES);
    Files::CreateFolders(Files::Where().data);
    // O_EXCL refuses an existing file, so a wrong one has to go first.
    Files::Delete(path);
    const int file = open(path.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
    // The key counts only once it is completely on the disk; otherwise secrets could be sealed
    // under a key that the next start does not have.
    const bool b_written = file >= 0 && write(file, key.data(), key.size()) == ssize_t(key.size()) && fsync(file) == 0;
    if (file >= 0) close(file);
    return b_written ? std::optional(key) : std::nullopt;
}

void Save(std::string_view name, std::string_view secret)
{
    const std::optional<std::string> key = DeviceKey();
    // Without a key the secret is not stored at all, and the trouble is noted instead.
    if (!key) {
        const std::string& folder = Files::Where().data;
        return FileTroubles::Note(
            {Files::IsDiskFull(folder) ? FileTrouble::diskFull : FileTrouble::cannotWrite, folder});
    }
    // A nonce must not be used twice with the same key, so each Save draws a new one.
    const std::string once = SecretBytes(crypto_secretbox_NONCEBYTES);
    std::string sealed(secret.size() + crypto_secretbox_MACBYTES, '\0');
    crypto_secretbox_easy(Bytes(sealed), Bytes(secret), secret.size(), Bytes(std::string_view(once)),
                          Bytes(std::string_view(*key)));
    Kept().Put(name, once + sealed);
}

std::optional<std::string> Load(std::string_view name)
{
    const StoredValue* stored = Kept().Find(name);
    const std::string* kept = stored ? std::get_if<std::string>(stored) : nullptr;
    constexpr size_t overhead = crypto_secretbox_NONCEBYTES + crypto_secretbox_MACBYTES;
    // Anything shorter than nonce and tag, 24 + 16 = 40 bytes, was not written by Save, and the
    // subtraction below would wrap around. Exactly 40 is an empty secret.
    if (!kept || kept->size() < overhead) return std::nullopt;

    const std::string_view sealed = std::string_view(*kept).substr(crypto_secretbox_NONCEBYTES);
    std::string secret(kept->size() - overhead, '\0');
    const std::optional<std::string> key = DeviceKey();
    // The nonce is read from the front of the whole value. Opening fails when the key is another
    // one or the stored bytes were changed, and the caller gets none.
    if (!key || crypto_secretbox_open_easy(Bytes(secret), Bytes(sealed), sealed.size(), Bytes(std::string_view(*kept)),
                                           Bytes(std::string_view(*key))) != 0)
        return std::nullopt;
    return secret;
}

void Delete(std::string_view name) { Kept().Remove(name); }

}  // namespace engine::Credentials
