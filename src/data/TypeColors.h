#pragma once
#include <string>
#include <vector>

#include "engine/core/Asset.h"
#include "engine/core/Math.h"

// The colours that tools give to the columns of a table, by what a column holds.
namespace VeskoEngine {

struct VeskoColorPreset {
    static const engine::Colour PastelRed, PastelYellow, PastelOrange, PastelPurple, PastelBlue, PastelGreen,
        PastelMagenta;
};

struct TypeColorSetting {
    std::string TypeName;  // "Int32"
    engine::Colour TypeColor;
};

class TypeColorPreset : public engine::Asset {
public:
    std::vector<TypeColorSetting> TypeColorList;

    void Reset();  // to the usual seven
};

}  // namespace VeskoEngine
