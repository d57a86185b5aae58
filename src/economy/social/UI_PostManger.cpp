/*
 * Shows the operators' announcement, with its text from BackendManager and an optional picture
 * from url_image. CallMe picks the panel, fills and sizes the text and opens it at once; the
 * picture is loaded by a routine meanwhile and added when it is there. The routine and the close
 * button both find the panel through mp_post, which may have become empty by then.
 */
#include "economy/social/UI_PostManger.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "engine/core/Class.h"
#include "engine/drawing/Texture.h"
#include "engine/net/Http.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"

namespace MyGame {

using namespace engine;

Ref<UI_PostManger> UI_PostManger::me;

const Class<UI_PostPanel> UI_PostPanel::listed = Class<UI_PostPanel>("UI_PostPanel")
                                                     .Field("tx_title", &UI_PostPanel::tx_title)
                                                     .Field("tx_content", &UI_PostPanel::tx_content)
                                                     .Field("im_postTitle", &UI_PostPanel::im_postTitle)
                                                     .Field("btn_close", &UI_PostPanel::btn_close);

const Class<UI_PostManger> UI_PostManger::listed = Class<UI_PostManger>("UI_PostManger")
                                                       .Static("me", &UI_PostManger::me)
                                                       .Field("url_image", &UI_PostManger::url_image)
                                                       .Operation("CallMe", &UI_PostManger::CallMe);

void UI_PostManger::CallMe(std::string type)
{
    if (type != "postContent") return;
    // Set before ShowHeader is started, since the routine puts the picture on this panel.
    mp_post = (LobbyManager::me ? UIManager::uiManager->CallOnceUI("MP_Post") : object)->Get<UI_PostPanel>();

    Text& content = *mp_post->tx_content;
    mp_post->tx_title->text = LG::St("L_gonggao");
    // If the backend has sent no announcement, the text already on the panel stays.
    content.text = ValueOr(BackendManager::me->dic_postType_content, type, content.text);
    if (!url_image.empty()) StartRoutine(ShowHeader());

    // The rule of thumb is too small for a text of many short lines.
    constexpr float heightOfLetter = 3.35f;
    // The larger of two heights wins. 200 letters make 670, which is used if the text itself asks
    // for 500; 60 letters on many short lines make only 201, and then the preferred height counts.
    const float height = std::max(float(Length16(content.text)) * heightOfLetter, content.PreferredHeight());
    content.object->SetSize({content.object->Size().x, height});

    // Set and not Add, because CallMe can run again on the same panel and one press should close
    // it once.
    mp_post->btn_close->pressed.Set(*this, &UI_PostManger::BtnClosePost);
    UIManager::uiManager->SetOpenPannel_LastSibling(*mp_post->object);
}

void UI_PostManger::BtnClosePost()
{
    AudioControl::me->GoGUIAudio("close");
    if (mp_post) UIManager::uiManager->CloseOnce(*mp_post->object);
}

Routine UI_PostManger::ShowHeader()
{
    // A picture that was loaded is kept for later showings. After a failure this is still empty,
    // so the next showing tries again.
    if (!saveSprite) {
        const HttpRequest request = HttpRequest::Get(url_image);
        co_await Until([&] { return request.HasEnded(); });
        if (!request.HasFailed()) saveSprite = DecodeTexture(request.Body());
    }
    // The player may have closed the panel during the download, so it is tested only after the
    // wait.
    if (!saveSprite || !mp_post) co_return;
    // The picture's object is switched on only here, when there is something to show on it.
    mp_post->im_postTitle->object->SetActive(true);
    mp_post->im_postTitle->texture = saveSprite;
}

}  // namespace MyGame
