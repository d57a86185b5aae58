/*
 * Copies the next drawn frame into a smaller texture, blurs it there in several rounds and hands
 * it to `im_BG`. It then switches itself off, so another picture needs it switched on again;
 * Forget lets go of the picture.
 */
#include "ui/UIBlurSet.h"

#include "engine/core/Class.h"
#include "engine/drawing/Material.h"
#include "engine/ui/Image.h"

namespace MyGame {

using namespace engine;

const Class<UIBlurSet> UIBlurSet::listed = Class<UIBlurSet>("UIBlurSet")
                                               .Field("rawBG", &UIBlurSet::im_BG)
                                               .Field("shader", &UIBlurSet::shader)
                                               .Field("iterations", &UIBlurSet::iterations)
                                               .Field("blurSize", &UIBlurSet::blurSize)
                                               .Field("downSample", &UIBlurSet::downSample);

void UIBlurSet::OnDrawn(const AssetRef<Texture>& frame)
{
    const AssetRef<Material> blur = GetMaterial();
    if (!blur || !im_BG) return;

    // Whole-number division: 1920 x 1080 with a downSample of 2 gives 960 x 540. downSample must
    // not be 0.
    const int width = frame->width / downSample, height = frame->height / downSample;
    buffer0 = TemporaryTexture(width, height);
    DrawInto(*buffer0, *frame);

    for (int i = 0; i < iterations; ++i) {
        // With a blurSize of 0.6 the three rounds use 1, 1.6 and 2.2.
        blur->SetFloat("_BlurSize", blurSize * float(i) + 1);
        for (const int pass : {0, 1}) {  // from side to side, then up and down
            // Each pass needs a fresh target, as it still reads from buffer0 while it draws.
            const AssetRef<Texture> blurred = TemporaryTexture(width, height);
            DrawInto(*blurred, *buffer0, blur.get(), pass);
            buffer0 = blurred;
        }
    }
    im_BG->texture = buffer0;
    SetEnabled(false);
}

void UIBlurSet::Forget()
{
    buffer0 = nullptr;
    im_BG->texture = nullptr;
}

}  // namespace MyGame
