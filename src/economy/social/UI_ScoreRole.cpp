/*
 * Runs the comment board of the role selected in UI_TeamEdit. One request fetches the comments of
 * all roles, and CreatChild lists those of the selected one. Votes gather in dic_userID_type while
 * the board is open and leave as one batch through SendVotes. _selectTank says which role the
 * votes and counters belong to, so pending votes have to be sent before it changes. The limits on
 * writing and voting are counters in Preferences, which OnStarted clears after a long enough
 * pause.
 */
#include "economy/social/UI_ScoreRole.h"

#include "account/player/AccountNotes.h"
#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "data/Roles.h"
#include "economy/social/UI_ScoreChild.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/net/BackendClient.h"
#include "engine/storage/Preferences.h"
#include "engine/text/Json.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "progression/roles/TeamDataManager.h"
#include "progression/roles/UI_TeamEdit.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

Ref<UI_ScoreRole> UI_ScoreRole::me;

const Class<UI_ScoreRole> UI_ScoreRole::listed = Class<UI_ScoreRole>("UI_ScoreRole")
                                                     .Static("me", &UI_ScoreRole::me)
                                                     .Field("grid", &UI_ScoreRole::grid)
                                                     .Field("UI_ScoreChildCach", &UI_ScoreRole::UI_ScoreChildCach)
                                                     .Field("im_load", &UI_ScoreRole::im_load)
                                                     .Field("im_No", &UI_ScoreRole::im_No)
                                                     .Field("im_FreezInput", &UI_ScoreRole::im_FreezInput)
                                                     .Field("im_head", &UI_ScoreRole::im_head)
                                                     .Field("input_content", &UI_ScoreRole::input_content)
                                                     .Operation("BtnCallMe", &UI_ScoreRole::BtnCallMe)
                                                     .Operation("BtnCloseMe", &UI_ScoreRole::BtnCloseMe)
                                                     .Operation("BtnGoScore", &UI_ScoreRole::BtnGoScore);

// ==== how often a player may write and vote: counted on this device, for each account and role

constexpr const char *comments = "ScoreTalk", *votes = "ScoreFeed", *lastTime = "ScoreTime";

static std::string CounterOf(const char* kind, int role) { return AccountNotes::KeyOf(kind + std::to_string(role)); }

int UI_ScoreRole::Count(const char* kind) const { return Preferences::GetInt(CounterOf(kind, _selectTank)); }

void UI_ScoreRole::CountOne(const char* kind) const
{
    Preferences::SetInt(CounterOf(kind, _selectTank), Count(kind) + 1);
    // One time stamp serves all roles of the account and both kinds, so any comment or batch of
    // votes starts the pause in OnStarted anew.
    Preferences::SetText(AccountNotes::KeyOf(lastTime), SaveManager::GetLocalNowTime());
}

void UI_ScoreRole::OnStarted()
{
    BackendManager::me->sendingAll.Add(*this, &UI_ScoreRole::SendVotes);

    constexpr int restMinutes = 360;
    const std::string last = Preferences::GetText(AccountNotes::KeyOf(lastTime));
    // An empty time means that nothing was counted yet. At exactly 360 minutes the counters stay;
    // at 361 they go, for every role in dataTankM.
    if (last.empty() || SaveManager::GetDifferTimeMinutes(last) <= restMinutes) return;
    for (int chKey = 0; chKey < SaveManager::me->dataTankM.Count(); ++chKey)
        for (const char* kind : {comments, votes}) Preferences::Delete(CounterOf(kind, chKey));
}

// ==== opening and closing

// The levels of the whole team, and of the talents that the role wears.
static bool B_MayWrite(int role)
{
    // Both sums must reach their mark: team levels 4, 3 and 3 make 10, and three talents at level
    // 4 make 12. Empty talent slots hold -1 and add nothing, while a worn talent without a stored
    // level counts as 1.
    constexpr int teamLevels = 10, talentLevels = 12;
    int team = 0, talents = 0;
    for (int chKey : TeamDataManager::SeasonTeam()) team += SaveManager::me->Get_ChKey_Level(chKey);
    const SaveManager& player = *SaveManager::me;
    for (int talent : ValueOr(player.dic_ChKey_TalentIDs, role, {-1, -1, -1}))
        if (talent >= 0) talents += ValueOr(player.dic_TalentLine_Level, talent, 1);
    return team >= teamLevels && talents >= talentLevels;
}

void UI_ScoreRole::BtnCallMe()
{
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    SendVotes();  // of a board that was closed from outside
    // The draft survives reopening for the same role and is dropped when the role changes.
    if (_selectTank != UI_TeamEdit::me->selectChKey) input_content->SetText("");
    _selectTank = UI_TeamEdit::me->selectChKey;
    im_head->sprite = UIManager::GetRoleSprite_ChKey(_selectTank);
    // BtnGoScore later reads the active state of this object as the verdict, so the levels are not
    // added up again there.
    im_FreezInput->SetActive(!B_MayWrite(_selectTank));
    if (b_haveData)
        CreatChild();
    else
        LoadData();
}

void UI_ScoreRole::BtnCloseMe()
{
    UIManager::uiManager->SetClosePannel(*object);
    SendVotes();
}

void UI_ScoreRole::SendVotes()
{
    // Without this return, closing the board without a vote would still raise the counter and shut
    // the role for voting.
    if (dic_userID_type.empty()) return;

    std::vector<std::string> entries;
    // A downvote on u5 under role 7 becomes "7|u5|1", after the order of Vote.
    for (const auto& [userID, vote] : dic_userID_type)
        entries.push_back(std::to_string(_selectTank) + "|" + userID + "|" + std::to_string(vote));
    // Cleared before the answer comes, so that a second call cannot send the batch twice. A failed
    // upload is only logged; the votes are not queued again.
    dic_userID_type.clear();
    CountOne(votes);
    // The log says: the votes could not be uploaded.
    BackendManager::me->AskOnce("SaveScoreFeedBack", {{"rc_Arr", BackendManager::CloudList(entries)}}, {},
                                [](const BackendError& error) { LogError("点评上传失败 " + error.Report()); });
}

// ==== the comments

void UI_ScoreRole::LoadData()
{
    im_load->SetActive(true);
    const auto onAnswer = [this](const Json& answer) {
        im_load->SetActive(false);
        // b_haveData stays false after a null answer or a failure, so the next opening asks again.
        if (answer.is_null()) return;
        b_haveData = true;
        scoreData = BackendManager::jsonStringToHashtable(answer);
        CreatChild();
    };
    const auto onFailure = [this](const BackendError& error) {
        LogError("服务器出错获取[评论]失败！ " + error.Report());  // no comments came
        im_load->SetActive(false);
    };
    BackendManager& backend = *BackendManager::me;
    backend.AskOnce("GetScoreData", {{"rc_get", "get"}}, backend.WhileThisLasts(*this, onAnswer),
                    backend.WhileThisLasts(*this, onFailure));
}

void UI_ScoreRole::CreatChild()
{
    if (_selectTank == _lastTank) return;
    _lastTank = _selectTank;
    grid->DestroyChildren();
    // A role without comments yields an empty object, which leaves the grid empty and shows im_No.
    const Json ofRole = scoreData.value(std::to_string(_selectTank), Json::object());
    for (const auto& [userID, comment] : ofRole.items())
        AddRow<UI_ScoreChild>(*UI_ScoreChildCach, *grid).SetMe(comment, userID);
    im_No->SetActive(ofRole.empty());
    UIManager::RestGrid(*grid);
}

// Votes still waiting in dic_userID_type are not counted, so the player can vote on several
// comments until the batch is sent. After that the role takes no votes until OnStarted clears the
// counter.
bool UI_ScoreRole::B_MayVote() const { return Count(votes) == 0; }

int UI_ScoreRole::AddVote(const std::string& userID, Vote vote)
{
    dic_userID_type[userID] = vote;
    if (vote == report) return 0;

    // The local copy is raised at once, from 3 to 4 say, so the new count shows without another
    // request and is still there after a change of roles.
    Json& count = scoreData[std::to_string(_selectTank)][userID][vote == up ? "up" : "down"];
    count = LenientInt(count) + 1;
    return int(LenientInt(count));
}

void UI_ScoreRole::BtnGoScore()
{
    constexpr int shortest = 5, mostComments = 3;
    const auto tell = [](const char* term, Prompt aniID) { UIManager::uiManager->CallPrompt(LG::St(term), aniID); };
    const std::string text = input_content->GetText();
    if (im_FreezInput->IsActive()) return tell("L_weidadpltj", Prompt::brief);
    if (Length16(text) < shortest) return tell("L_zishutais", Prompt::brief);
    // Counts 0, 1 and 2 pass, so the fourth comment on a role is refused.
    if (Count(comments) >= mostComments) return tell("L_meitianplxz", Prompt::lasting);

    // The log says: the comment could not be saved.
    BackendManager::me->AskOnce("SaveScoreTalk",
                                {{"rc_input", std::to_string(_selectTank) + "|" + text}, {"rc_chkey", _selectTank}}, {},
                                [](const BackendError& error) { LogError("评论保存失败 " + error.Report()); });
    // The prompt, the emptied field and the counter do not wait for the backend's answer, so a
    // failed save uses up one of the three as well.
    tell("L_pinglunover", Prompt::lasting);
    input_content->SetText("");
    CountOne(comments);
}

}  // namespace MyGame
