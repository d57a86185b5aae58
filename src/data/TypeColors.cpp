/*
 * Defines the pastel colours, describes a type-colour setting field by field, and lists
 * TypeColorPreset as a class whose rows are its settings. The listing happens as a side effect of
 * initialising a static, after the field record above it is built.
 */
#include "data/TypeColors.h"

#include "engine/assets/TableClass.h"

namespace VeskoEngine {

// Channels run from 0 to 255 and become fractions of 1; the opacity is fixed at 200 of 255, about
// 0.78.
static constexpr engine::Colour Pastel(int red, int green, int blue)
{
    // The casts keep this from being integer division, which would turn every channel below 255
    // into 0. PastelRed's 105 becomes about 0.41.
    return {float(red) / 255, float(green) / 255, float(blue) / 255, 200.f / 255};
}

// Being constexpr, these colours are ready before any static that needs code to run, whichever
// file it is in.
constexpr engine::Colour VeskoColorPreset::PastelRed = Pastel(255, 105, 97);
constexpr engine::Colour VeskoColorPreset::PastelYellow = Pastel(253, 253, 150);
constexpr engine::Colour VeskoColorPreset::PastelOrange = Pastel(255, 179, 71);
constexpr engine::Colour VeskoColorPreset::PastelPurple = Pastel(150, 70, 150);
constexpr engine::Colour VeskoColorPreset::PastelBlue = Pastel(128, 162, 255);
constexpr engine::Colour VeskoColorPreset::PastelGreen = Pastel(119, 190, 119);
constexpr engine::Colour VeskoColorPreset::PastelMagenta = Pastel(244, 154, 194);

// Must stay above b_listed: statics of one file are initialised from top to bottom, and the
// listing asks for the fields of this type.
static const auto settings = engine::Record<TypeColorSetting>()
                                 .Field("TypeName", &TypeColorSetting::TypeName)
                                 .Field("TypeColor", &TypeColorSetting::TypeColor);

// Stored as a table of its settings.
static const bool b_listed = [] {
    engine::ListTableClass({"TypeColorPreset", &engine::FieldsOf<TypeColorSetting>(),
                            [](int rows) -> engine::AssetRef<engine::Asset> {
                                // Makes all rows at once, so that the addresses handed out below
                                // stay valid while they are filled.
                                auto preset = std::make_shared<TypeColorPreset>();
                                preset->TypeColorList.resize(size_t(rows));
                                return preset;
                            },
                            [](engine::Asset& preset, int line) -> void* {
                                // The cast is unchecked: the asset must be a TypeColorPreset, and
                                // the line must be below the row count it was made with.
                                return &static_cast<TypeColorPreset&>(preset).TypeColorList[size_t(line)];
                            }});
    // The value means nothing; initialising the bool is what runs the lambda once.
    return true;
}();

void TypeColorPreset::Reset()
{
    using Colors = VeskoColorPreset;
    TypeColorList = {
        {"Struct", Colors::PastelRed},     {"Class", Colors::PastelYellow}, {"Enum", Colors::PastelOrange},
        {"Boolean", Colors::PastelPurple}, {"Int32", Colors::PastelBlue},   {"Single", Colors::PastelGreen},
        {"String", Colors::PastelMagenta},
    };
}

}  // namespace VeskoEngine
