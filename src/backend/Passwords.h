#pragma once
#include <filesystem>
#include <string>
#include <string_view>

namespace MyGame::Backend {

// Both take a noticeable part of a second, on purpose: keep them off the main thread.
std::string HashPassword(const std::string& password);
bool IsPassword(const std::string& password, const std::string& hash);

std::string NewPassword();

// No mail leaves this backend: new passwords wait in a file that only its owner can read.
class Outbox {
public:
    explicit Outbox(std::filesystem::path file) : file(std::move(file)) {}
    void Put(const std::string& receiver, const std::string& password);
    void Remove(const std::string& receiver);

private:
    std::filesystem::path file;
};

}  // namespace MyGame::Backend
