/*
 * Shows what one player has written, with the writer's name, portrait, votes and talents, and
 * takes votes on it. SetMe fills everything from one entry of Json and keeps the writer's id,
 * which BtnFeedBack later passes to UI_ScoreRole with the vote. IsLimit stands before each vote,
 * and isOver bars a second one on the same entry. The look button opens the writer's team in
 * UI_RankUserContent.
 */
#include "economy/social/UI_ScoreChild.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "data/Talents.h"
#include "economy/social/UI_RankUserContent.h"
#include "economy/social/UI_ScoreRole.h"
#include "engine/core/Class.h"
#include "engine/text/Json.h"
#include "engine/text/Numbers.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "rules/Cells.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/popups/UI_Description.h"

namespace MyGame {

using namespace engine;

const Class<UI_ScoreTalent> UI_ScoreTalent::listed = Class<UI_ScoreTalent>("UI_ScoreTalent")
                                                         .Field("head", &UI_ScoreTalent::head)
                                                         .Field("tx_point", &UI_ScoreTalent::tx_point);

const Class<UI_ScoreChild> UI_ScoreChild::listed = Class<UI_ScoreChild>("UI_ScoreChild")
                                                       .Field("tx_content", &UI_ScoreChild::tx_content)
                                                       .Field("tx_userName", &UI_ScoreChild::tx_userName)
                                                       .Field("tx_up", &UI_ScoreChild::tx_up)
                                                       .Field("tx_down", &UI_ScoreChild::tx_down)
                                                       .Field("im_lordHead", &UI_ScoreChild::im_lordHead)
                                                       .Field("btn_look", &UI_ScoreChild::btn_look)
                                                       .Field("talentHeads", &UI_ScoreChild::talentHeads)
                                                       .Field("color_normal", &UI_ScoreChild::color_normal)
                                                       .Field("color_lock", &UI_ScoreChild::color_lock)
                                                       .Operation("BtnFeedBack", &UI_ScoreChild::BtnFeedBack);

void UI_ScoreChild::SetMe(const Json& thisUserData, const std::string& writer)
{
    userID = writer;
    const std::string userName = thisUserData.value("userName", "??");
    const int lordHead = int(LenientInt(thisUserData, "lordHead"));
    ShowContent(LenientText(thisUserData, "content"));
    tx_userName->text = userName;
    tx_up->text = LenientText(thisUserData, "up");
    tx_down->text = LenientText(thisUserData, "down");
    im_lordHead->sprite = UIManager::GetLordHeadSprite(lordHead);
    // Everything the handler needs is copied, as the entry may be gone by the time of the press.
    // The team is passed whole, so the board number 0 isn't used.
    btn_look->pressed.Add(*this, [=, roleHas = thisUserData.value("role", Json::object())] {
        UI_RankUserContent::Ac_SetLoardName(lordHead, userName);
        UI_RankUserContent::Ac_CallMe(roleHas, false, 0);
    });

    const Json talents = thisUserData.value("thisTalent", Json::array());
    for (size_t slot = 0; slot < talentHeads.size(); ++slot) {
        talentHeads[slot]->object->SetActive(slot < talents.size());
        if (slot < talents.size()) ShowTalent(TextOf(talents[slot]), *talentHeads[slot]);
    }
}

void UI_ScoreChild::ShowContent(const std::string& content)
{
    // The text has to be set before its preferred height is asked for. Text that needs 130 in a
    // room of 90 makes both the room and the whole entry 40 taller; shorter text leaves them as
    // they are.
    tx_content->text = content;
    Object& room = *tx_content->object;
    const float more = std::max(0.f, tx_content->PreferredHeight() - room.Size().y);
    room.SetSize(room.Size() + Vec2(0, more));
    object->SetSize(object->Size() + Vec2(0, more));
}

// "5|0|2.5"; the line may be followed by "=", and the points may be "un".
void UI_ScoreChild::ShowTalent(const std::string& entry, UI_ScoreTalent& shown) const
{
    const std::vector<std::string_view> parts = Rules::Pieces(entry);
    // Stays at -1 when the entry has no pieces, and the test below then hides the slot, as it does
    // for a line beyond the end of the table.
    int line = -1;
    // Only what stands before "=" is read: "5=" gives 5. Without "=", find returns npos and the
    // whole piece is taken.
    if (!parts.empty()) ReadNumber(parts[0].substr(0, parts[0].find('=')), line);
    if (line < 0 || line >= SaveManager::me->dataTalent.Count()) return shown.object->SetActive(false);

    // An entry with fewer than three pieces counts as 1 point, and anything lower is raised to 1.
    // A talent at 1 is drawn in color_lock, one at 2.5 in color_normal.
    float points = 1;
    if (parts.size() > 2) ReadNumber(parts[2], points);
    points = std::max(points, 1.f);
    shown.head->sprite = SaveManager::me->dataTalent[line].icon;
    shown.tx_point->text = PrintNumber(points);
    shown.tx_point->colour = points > 1 ? color_normal : color_lock;
    // The second piece of the entry is capped at 4 before it goes to the description.
    shown.Get<UI_Description>()->SetTalentDes(line, Whole(points), std::min(Rules::NumberAt(entry, 1), 4), 1);
}

// More than a test: when it returns true, the player has already been told why, so the caller just
// stops. An entry already voted on is reported before the check of B_MayVote.
bool UI_ScoreChild::IsLimit() const
{
    if (isOver)
        UIManager::uiManager->CallPrompt(LG::St("L_wufacfdp"), Prompt::brief);
    else if (!UI_ScoreRole::me->B_MayVote())
        UIManager::uiManager->CallPrompt(LG::St("L_jintiandpwb"), Prompt::strong);
    else
        return false;
    return true;
}

void UI_ScoreChild::BtnFeedBack(int type)
{
    if (IsLimit()) return;

    // One flag serves all kinds of vote, so after a report neither up nor down is possible here.
    isOver = true;
    const int votes = UI_ScoreRole::me->AddVote(userID, UI_ScoreRole::Vote(type));
    // A report returns before the counts, which stay as they were.
    if (type == UI_ScoreRole::report)
        return UIManager::uiManager->CallPrompt(LG::St("L_jubaochenggong"), Prompt::brief);

    // Any type other than up and report lands on the down count. The number shown is the one
    // AddVote returns, not the old text plus one.
    Text& count = type == UI_ScoreRole::up ? *tx_up : *tx_down;
    count.text = std::to_string(votes);
    count.colour = {1, 0.92156863f, 0.015686275f, 1};
}

}  // namespace MyGame
