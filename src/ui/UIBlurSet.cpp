#include "ui/UIBlurSet.h"

#include "engine/core/Class.h"
#include "engine/drawing/Material.h"
#include "engine/ui/Image.h"

namespace MyGame {

using namespace engine;

const Class<UIBlurSet> UIBlurSet::listed = Class<UIBlurSet>("UIBlurSet")
                                               .Field("rawBG", &UIBlurSet::im_BG)
                                               .Field("iterations", &UIBlurSet::iterations)
                                               .Field("blurSize", &UIBlurSet::blurSize)
                                               .Field("downSample", &UIBlurSet::downSample);

const AssetRef<Material>& UIBlurSet::GetMaterial()
{
    if (material) return material;

    const AssetRef<Shader> shader = FindShader("Blur");
    if (shader && shader->IsSupported()) {
        material = std::make_shared<Material>();
        material->shader = shader;
    }
    return material;
}

void UIBlurSet::OnDrawn(const AssetRef<Picture>& frame)
{
    const int width = frame->width / downSample, height = frame->height / downSample;
    buffer0 = TemporaryPicture(width, height);
    DrawInto(*buffer0, *frame);

    for (int i = 0; i < iterations; ++i) {
        GetMaterial()->SetFloat("_BlurSize", blurSize * float(i) + 1);
        for (const int pass : {0, 1}) {  // from side to side, then up and down
            const AssetRef<Picture> blurred = TemporaryPicture(width, height);
            DrawInto(*blurred, *buffer0, material.get(), pass);
            buffer0 = blurred;
        }
    }
    im_BG->picture = buffer0;
    SetEnabled(false);
}

void UIBlurSet::Forget()
{
    buffer0 = nullptr;
    im_BG->picture = nullptr;
}

}  // namespace MyGame
