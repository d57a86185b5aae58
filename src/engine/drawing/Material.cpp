/*
 * Finds shaders by a part of their name and keeps a material's values in a small list. `GetColour`
 * and `GetFloat` search that list from its start, and `SetColour` replaces an entry of the same
 * name, so a name occurs only once.
 */
#include "engine/drawing/Material.h"

#include <map>

namespace engine {

AssetRef<Shader> FindShader(std::string_view name)
{
    struct Known {
        std::string_view part;
        Shader::Look look;
        int passes = 1;
    };
    // The first whose text the name contains counts.
    static constexpr Known known[] = {
        {"Unlit", Shader::Look::unlit},   {"Transparent", Shader::Look::transparent},
        {"Cutout", Shader::Look::cutout}, {"Additive", Shader::Look::additive},
        {"Blur", Shader::Look::blur, 2},  {"Lit", Shader::Look::lit},
        {"Mobile", Shader::Look::lit},    {"Diffuse", Shader::Look::lit},
    };
    static std::map<std::string, AssetRef<Shader>, std::less<>> found;
    // Asking again for the same name yields the same shader object, so a change to it shows in all
    // its materials.
    if (const auto before = found.find(name); before != found.end()) return before->second;

    for (const Known& entry : known) {
        if (name.find(entry.part) == name.npos) continue;
        auto shader = std::make_shared<Shader>();
        shader->assetName = name;
        shader->look = entry.look;
        shader->passes = entry.passes;
        return found.emplace(name, shader).first->second;
    }
    // Unknown names are not remembered; they are searched again each time.
    return nullptr;
}

Colour Material::GetColour(Name name) const
{
    for (const Value& value : values)
        if (value.name == name) return value.colour;
    return {};
}

float Material::GetFloat(Name name) const
{
    for (const Value& value : values)
        if (value.name == name) return value.colour.r;
    return 0;
}

void Material::SetColour(Name name, Colour colour)
{
    for (Value& value : values)
        if (value.name == name) {
            value.colour = colour;
            return;
        }
    values.push_back({name, colour});
}

// Floats and colours share their names: setting one replaces the other.
void Material::SetFloat(Name name, float number) { SetColour(name, {number, 0, 0, 0}); }

}  // namespace engine
