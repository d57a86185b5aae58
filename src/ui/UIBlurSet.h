#pragma once
#include "ui/UIBlurManager.h"

namespace MyGame {

// Takes one picture of the screen, blurs it and switches itself off.
class UIBlurSet : public UIBlurManager {
public:
    engine::Ref<engine::RawImage> im_BG;        // shows the picture
    engine::AssetRef<engine::Texture> buffer0;  // the picture; none until it is ready

    int iterations = 3;
    float blurSize = 0.6f;  // each iteration blurs by this much more
    int downSample = 2;     // the picture is as many times smaller than the screen

    void Forget();  // the picture

private:
    void OnDrawn(const engine::AssetRef<engine::Texture>& frame) override;

    static const engine::Class<UIBlurSet> listed;
};

}  // namespace MyGame
