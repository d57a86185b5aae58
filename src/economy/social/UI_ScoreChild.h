#pragma once
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/text/JsonForward.h"

namespace MyGame {

// A talent that the writer's role wears.
class UI_ScoreTalent : public engine::Component {
public:
    engine::Ref<engine::Image> head;
    engine::Ref<engine::Text> tx_point;

private:
    static const engine::Class<UI_ScoreTalent> listed;
};

// A comment on a role: who wrote it, with which talents, and what others think of it.
class UI_ScoreChild : public engine::Component {
public:
    // {"content":"…","up":3,"down":0,"userName":"…","lordHead":1,"role":{…},"thisTalent":["5|0|2"]}. Talents are a
    // line, a grade and points; the last four may be missing.
    void SetMe(const engine::Json& thisUserData, const std::string& writer);

private:
    engine::Ref<engine::Text> tx_content, tx_userName, tx_up, tx_down;
    engine::Ref<engine::Image> im_lordHead;
    engine::Ref<engine::Button> btn_look;
    std::vector<engine::Ref<UI_ScoreTalent>> talentHeads;
    engine::Colour color_normal{111 / 255.f, 160 / 255.f, 190 / 255.f, 1};  // of points above 1
    engine::Colour color_lock{15 / 255.f, 60 / 255.f, 88 / 255.f, 1};

    std::string userID;
    bool isOver = false;  // the player has voted

    void ShowContent(const std::string& content);
    void ShowTalent(const std::string& entry, UI_ScoreTalent& shown) const;
    bool IsLimit() const;        // tells the player why
    void BtnFeedBack(int type);  // UI_ScoreRole::Vote

    static const engine::Class<UI_ScoreChild> listed;
};

}  // namespace MyGame
