#pragma once
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/text/JsonForward.h"

namespace MyGame {

// A comment on a role: who wrote it, with which talents, and what others think of it.
class UI_ScoreChild : public engine::Component {
public:
    // {"content":"…","up":3,"down":0,"userName":"…","lordHead":1,"role":{…},"thisTalent":["5|0|2"]}. Talents are a
    // line and, as the third number, a level; the last four may be missing.
    void SetMe(const engine::Json& thisUserData, const std::string& userID);

private:
    engine::Ref<engine::Text> tx_content, tx_userName, tx_up, tx_down;
    engine::Ref<engine::Image> im_lordHead;
    engine::Ref<engine::Button> btn_look;
    std::vector<engine::Ref<engine::Object>> talentHeads;

    std::string userID;
    bool isOver = false;  // the player has voted

    void BtnFeedBack(int type);  // UI_ScoreRole::Vote

    static const engine::Class<UI_ScoreChild> listed;
};

}  // namespace MyGame
