/*
 * Looks a name up in the JSON of the "settings" asset, which is parsed anew at each call; without
 * the asset or the name, the result is a null value.
 */
#include "content/Settings.h"

#include "engine/assets/Resources.h"
#include "engine/text/Json.h"

namespace MyGame::Settings {

static engine::Json Read(std::string_view name)
{
    const auto file = engine::Resources::Get<engine::TextAsset>("settings");
    const engine::Json all = engine::ReadJson(file ? file->text : "").value_or(engine::Json::object());
    return all.value(std::string(name), engine::Json());
}

std::string Text(std::string_view name) { return engine::TextOf(Read(name)); }

std::vector<std::string> List(std::string_view name)
{
    std::vector<std::string> texts;
    // Null has no elements, so an absent name gives an empty list.
    for (const engine::Json& text : Read(name)) texts.push_back(engine::TextOf(text));
    return texts;
}

}  // namespace MyGame::Settings
