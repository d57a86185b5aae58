#pragma once
#include "engine/core/Class.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/Mesh.h"

namespace engine {

// Shows a mesh at its object's position while it is on.
class MeshRenderer : public Component {
public:
    AssetRef<Mesh> mesh;
    AssetRef<Material> material;  // shared with all who use it; none is plain "Lit"
    bool b_castsShadow = true;

    // A copy that belongs to this renderer alone, made at the first call. Changes show on it only.
    Material& OwnMaterial();

private:
    bool b_ownMaterial = false;

    void OnSwitchedOn() override;
    void OnSwitchedOff() override;

    static const Class<MeshRenderer> listed;
};

}  // namespace engine
