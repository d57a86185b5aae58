#include "engine/display/StillPicture.h"

#include <algorithm>
#include <tuple>

namespace engine {

void StillPicture::Forget()
{
    b_shown = false;
    veiled.reset();
}

static bool AreEqual(const UiQuad& a, const UiQuad& b)
{
    const auto rest = [](const UiQuad& quad) {
        return std::tie(quad.colour, quad.texture, quad.look, quad.clip, quad.b_bright);
    };
    return std::ranges::equal(a.corners, b.corners) && std::ranges::equal(a.uvs, b.uvs) && rest(a) == rest(b);
}

// A texture may have changed, or have taken the place of one that is gone.
static bool AreTexturesTheSame(const UiList& list)
{
    return std::ranges::all_of(list.quads,
                               [](const UiQuad& quad) { return !quad.texture || Graphics::IsUploaded(*quad.texture); });
}

bool StillPicture::IsShown(const Frame& frame) const
{
    return b_shown && StandsStill(frame) && frame.top.clips == shown.clips &&
           std::ranges::equal(frame.top.quads, shown.quads, AreEqual) && AreTexturesTheSame(frame.top);
}

void StillPicture::NoteShown(const Frame& frame)
{
    b_shown = StandsStill(frame);
    if (b_shown) shown = frame.top;
}

// What cameras see always moves.
bool StillPicture::StandsStill(const Frame& frame) const
{
    if (frame.b_veiled) return Veiled(frame);
    return std::ranges::all_of(
        frame.layers, [](const Frame::Layer& layer) { return layer.view.IsEmpty() && layer.ui.quads.empty(); });
}

// Another number of quads means that a panel has come or gone.
const Graphics::RenderTarget* StillPicture::Veiled(const Frame& frame) const
{
    return frame.b_veiled && quadsVeiled == frame.veiled.quads.size() ? veiled.get() : nullptr;
}

void StillPicture::KeepVeiled(const Frame& frame, std::unique_ptr<Graphics::RenderTarget> drawn)
{
    veiled = std::move(drawn);
    quadsVeiled = frame.veiled.quads.size();
}

}  // namespace engine
