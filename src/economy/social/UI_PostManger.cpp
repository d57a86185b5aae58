#include "economy/social/UI_PostManger.h"

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "engine/core/Class.h"
#include "engine/drawing/Picture.h"
#include "engine/net/Http.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_PostManger> UI_PostManger::listed = Class<UI_PostManger>("UI_PostManger")
                                                       .Field("url_image", &UI_PostManger::url_image)
                                                       .Operation("CallMe", &UI_PostManger::CallMe);

void UI_PostManger::CallMe(std::string type)
{
    mp_post = UIManager::uiManager->CallOnceUI("MP_Post");
    mp_post->Find("tx_content")->Get<Text>()->text =
        ValueOr(BackendManager::me->dic_postType_content, type, std::string());
    Event<>& closed = mp_post->Find("btn_close")->Get<Button>()->pressed;
    closed.Set(*this, &UI_PostManger::BtnClosePost);
    UIManager::uiManager->SetOpenPannel_LastSibling(*mp_post);
    if (!url_image.empty()) StartRoutine(ShowHeader());
}

Routine UI_PostManger::ShowHeader()
{
    if (!saveSprite) {
        const HttpRequest request = HttpRequest::Get(url_image);
        co_await Until([&] { return request.HasEnded(); });
        if (!request.HasFailed()) saveSprite = DecodePicture(request.Body());
    }
    if (!saveSprite || !mp_post) co_return;
    mp_post->Find("im_postTitle")->SetActive(true);
    mp_post->Find("im_postTitle")->Get<RawImage>()->picture = saveSprite;
}

void UI_PostManger::BtnClosePost() { UIManager::uiManager->CloseOnce(*mp_post); }

}  // namespace MyGame
