/*
 * Hashes and checks passwords with libsodium, makes up new ones, and keeps those for recovery in a
 * text file. The file has one line for each receiver, and it is replaced as a whole when a line
 * goes.
 */
#include "backend/Passwords.h"

#include <sodium.h>

#include <fstream>

#include "engine/core/Log.h"

namespace MyGame::Backend {

std::string HashPassword(const std::string& password)
{
    char hash[crypto_pwhash_STRBYTES];
    if (sodium_init() < 0 ||
        crypto_pwhash_str(hash, password.data(), password.size(), crypto_pwhash_OPSLIMIT_INTERACTIVE,
                          crypto_pwhash_MEMLIMIT_INTERACTIVE) != 0)
        throw engine::Error("the password can't be stored safely");
    // The text holds its own random salt and cost settings, so hashing one password twice gives
    // different texts. Compare through IsPassword, never with ==.
    return hash;
}

bool IsPassword(const std::string& password, const std::string& hash)
{
    return !hash.empty() && sodium_init() >= 0 &&
           crypto_pwhash_str_verify(hash.c_str(), password.data(), password.size()) == 0;
}

std::string NewPassword()
{
    // 32 signs in 12 places give 60 bits of chance.
    constexpr std::string_view signs = "abcdefghijkmnpqrstuvwxyz23456789";  // none looks like another
    if (sodium_init() < 0) throw engine::Error("no safe random numbers");
    std::string password;
    while (password.size() < 12) password += signs[randombytes_uniform(uint32_t(signs.size()))];
    return password;
}

void Outbox::Put(const std::string& receiver, const std::string& password)
{
    // Besides dropping an older password, this creates the file with its narrow permissions before
    // the line is appended.
    Remove(receiver);
    std::ofstream(file, std::ios::app) << receiver << " new password: " << password << "\n";
}

void Outbox::Remove(const std::string& receiver)
{
    std::string others;
    std::ifstream old(file);
    for (std::string line; std::getline(old, line);)
        if (!line.starts_with(receiver + " ")) others += line + "\n";
    old.close();

    // The new file is closed to others before anything is written to it.
    const std::filesystem::path next = file.string() + ".new";
    std::ofstream(next).close();
    std::filesystem::permissions(next, std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
    std::ofstream(next) << others;
    // The temporary stream above is closed by now, so the complete text takes the old file's
    // place.
    std::filesystem::rename(next, file);
}

}  // namespace MyGame::Backend
