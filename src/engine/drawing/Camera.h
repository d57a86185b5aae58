#pragma once
#include "engine/core/Class.h"
#include "engine/drawing/Material.h"

namespace engine {

// Which layers a camera draws; written in scene files by their names: "Default Enemy".
struct LayerMask {
    uint32_t bits = ~0u;
    bool Has(int layer) const { return bits >> layer & 1; }
};

// Looks along its object's forward direction. Draws while it is on; its conversions work also while it is off.
class Camera : public Component {
public:
    float fieldOfView = 60;      // degrees from the lower to the upper edge
    float orthographicSize = 0;  // above 0: no perspective, and this is half the height that it sees
    int order = 0;               // lower ones draw first
    LayerMask layers;
    bool b_background = true;  // starts with a fresh sky; without it, draws over what is there
    float nearest = 0.5f;
    float farthest = 200;

    // The one tagged "MainCamera", else the first that is on.
    static Ref<Camera> Main();

    // x and y on the screen (see Screen.h), z the distance in front of the camera, negative behind it.
    Vec3 ToScreen(Vec3 worldPoint) const;
    Ray RayThrough(Vec2 screenPoint) const;

    Mat4 View() const;
    Mat4 Projection() const;

private:
    void OnSwitchedOn() override;
    void OnSwitchedOff() override;

    static const Class<Camera> listed;
};

// Derive from it for work on the finished picture, and put it on a camera. While both are on, the hook is
// called once a frame, after all that the player sees has been drawn. Without a window it is called too, so
// that nobody waits for ever.
class CameraHook : public Component {
public:
    virtual void OnDrawn(const AssetRef<Texture>& frame) = 0;

private:
    void OnSwitchedOn() override;
    void OnSwitchedOff() override;
};

// A texture that shaders draw into, for the hooks above. Letting go of it releases its memory.
AssetRef<Texture> TemporaryTexture(int width, int height);

// Stretches a texture over another, through one pass of a material's shader if given.
void DrawInto(Texture& target, const Texture& source, const Material* material = nullptr, int pass = 0);

template <>
struct FieldRules<LayerMask> {
    static bool Read(LayerMask& field, std::string_view text, Binder&);
    static std::string Print(const LayerMask& field, std::string_view);
};

}  // namespace engine
