#include "economy/social/UI_ScoreChild.h"

#include "economy/social/UI_RankUserContent.h"
#include "economy/social/UI_ScoreRole.h"
#include "engine/core/Class.h"
#include "engine/text/Json.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "progression/talents/TalentFace.h"
#include "progression/talents/TalentTexts.h"
#include "rules/Cells.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/popups/UI_Description.h"

namespace MyGame {

using namespace engine;

const Class<UI_ScoreChild> UI_ScoreChild::listed = Class<UI_ScoreChild>("UI_ScoreChild")
                                                       .Field("tx_content", &UI_ScoreChild::tx_content)
                                                       .Field("tx_userName", &UI_ScoreChild::tx_userName)
                                                       .Field("tx_up", &UI_ScoreChild::tx_up)
                                                       .Field("tx_down", &UI_ScoreChild::tx_down)
                                                       .Field("im_lordHead", &UI_ScoreChild::im_lordHead)
                                                       .Field("btn_look", &UI_ScoreChild::btn_look)
                                                       .Field("talentHeads", &UI_ScoreChild::talentHeads)
                                                       .Operation("BtnFeedBack", &UI_ScoreChild::BtnFeedBack);

void UI_ScoreChild::SetMe(const Json& thisUserData, const std::string& writer)
{
    userID = writer;
    const std::string userName = thisUserData.value("userName", "??");
    const int lordHead = int(LenientInt(thisUserData, "lordHead"));
    tx_content->text = LenientText(thisUserData, "content");
    tx_userName->text = userName;
    tx_up->text = LenientText(thisUserData, "up");
    tx_down->text = LenientText(thisUserData, "down");
    im_lordHead->sprite = UIManager::GetLordHeadSprite(lordHead);
    btn_look->pressed.Add(*this, [=, team = thisUserData.value("role", Json::object())] {
        UI_RankUserContent::me->CallTeam(userName, lordHead, team);
    });

    const Json talents = thisUserData.value("thisTalent", Json::array());
    for (size_t slot = 0; slot < talentHeads.size(); ++slot) {
        talentHeads[slot]->SetActive(slot < talents.size());
        if (slot >= talents.size()) continue;
        const std::string talent = TextOf(talents[slot]);
        const int line = Rules::NumberAt(talent, 0), level = std::max(1, Rules::NumberAt(talent, 2));
        talentHeads[slot]->GetBelow<TalentFace>()->Show(line, 1, level);
        talentHeads[slot]->Get<UI_Description>()->SetTalentDes(line, level, 0, 1);
    }
}

void UI_ScoreChild::BtnFeedBack(int type)
{
    const auto tell = [](const char* term, Prompt aniID) { UIManager::uiManager->CallPrompt(LG::St(term), aniID); };
    if (isOver) return tell("L_wufacfdp", Prompt::brief);
    if (!UI_ScoreRole::me->B_MayVote()) return tell("L_jintiandpwb", Prompt::strong);

    isOver = true;
    UI_ScoreRole::me->AddVote(userID, UI_ScoreRole::Vote(type));
    if (type == UI_ScoreRole::report) return tell("L_jubaochenggong", Prompt::brief);

    Text& count = type == UI_ScoreRole::up ? *tx_up : *tx_down;
    count.text = std::to_string(std::atoi(count.text.c_str()) + 1);
    count.colour = UIManager::color_yellow;
}

}  // namespace MyGame
