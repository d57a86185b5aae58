#pragma once
#include <string_view>
#include <vector>

#include "engine/core/Object.h"
#include "engine/drawing/Texture.h"

namespace engine {

// The way a surface is drawn. What a name stands for is listed in Material.cpp.
class Shader : public Asset {
public:
    enum class Look : uint8_t { lit, unlit, transparent, cutout, additive, blur };
    Look look = Look::lit;
    int passes = 1;
    bool b_supported = true;  // this device can run it
    bool IsSupported() const { return b_supported; }
};

// The shader of that name; none when there is none. A name that only contains a known one gets that one's
// look: "Mobile/Cutout" is a cutout.
AssetRef<Shader> FindShader(std::string_view name);

// A shader with its values. Names that a shader does not know are kept and have no effect. Known are
//   colours  "_AlbedoColor" (times the mesh's own), "_EffectColor" (mixed over it, less so by its alpha)
//   floats   "_EffectIntensity" (how much of it, 0..1), "_AlphaClipping" and "_AlphaCutoff" (holes where the
//            texture is thinner), "_BlurSize"
//   texture  "_MainTex" with its offset
class Material : public Asset {
public:
    AssetRef<Shader> shader;  // none: "Lit"
    AssetRef<Texture> texture;
    Vec2 textureOffset{0, 0};

    Colour GetColour(Name name) const;  // white unless set
    float GetFloat(Name name) const;    // 0 unless set
    void SetColour(Name name, Colour colour);
    void SetFloat(Name name, float number);

private:
    struct Value {
        Name name;
        Colour colour;
    };
    std::vector<Value> values;  // a float is the red of its colour
};

}  // namespace engine
