#pragma once
#include <string>
#include <string_view>

// Small settings of this device, kept over restarts. A key holds a number or a text; asked for another
// type than was set, it answers as if it were not there.
namespace engine::Preferences {

bool Exists(std::string_view key);
int GetInt(std::string_view key, int otherwise = 0);
float GetFloat(std::string_view key, float otherwise = 0);
std::string GetText(std::string_view key, std::string otherwise = "");

void SetInt(std::string_view key, int value);
void SetFloat(std::string_view key, float value);
void SetText(std::string_view key, std::string value);

void Delete(std::string_view key);
void DeleteAll();  // leaves the save file and the credentials alone

}  // namespace engine::Preferences
