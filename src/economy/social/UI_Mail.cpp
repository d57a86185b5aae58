/*
 * Turns the news fetched from the backend into a list of mails and keeps a status for each in
 * SaveManager::dic_newsKey_status. A mail without gifts is done once it is selected, one with
 * gifts once they are claimed, and only a done mail can be removed. Reading and removing are
 * gathered in dicSaveReady_newsKey_status and sent together later, while a claim goes to the
 * backend at once. Fetching and sending share b_isSaving, and the panel doesn't open while it is
 * set.
 */
#include "economy/social/UI_Mail.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "economy/rewards/Rewards.h"
#include "economy/rewards/UI_RewardSlot.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/net/BackendClient.h"
#include "engine/text/Json.h"
#include "engine/text/Times.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "rules/Cells.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_MailRow> UI_MailRow::listed = Class<UI_MailRow>("UI_MailRow")
                                                 .Field("tx_title", &UI_MailRow::tx_title)
                                                 .Field("tx_time", &UI_MailRow::tx_time)
                                                 .Field("redPoint", &UI_MailRow::redPoint)
                                                 .Field("im_readyGet", &UI_MailRow::im_readyGet)
                                                 .Field("im_getOver", &UI_MailRow::im_getOver)
                                                 .Field("im_selected", &UI_MailRow::im_selected);

const Class<UI_Mail> UI_Mail::listed = Class<UI_Mail>("UI_Mail")
                                           .Field("tx_title", &UI_Mail::tx_title)
                                           .Field("tx_des", &UI_Mail::tx_des)
                                           .Field("btn_isTakeOver", &UI_Mail::btn_isTakeOver)
                                           .Field("pageCach", &UI_Mail::pageCach)
                                           .Field("titleGrid", &UI_Mail::titleGrid)
                                           .Field("items", &UI_Mail::items)
                                           .Field("btn_take", &UI_Mail::btn_take)
                                           .Field("btn_removeMail", &UI_Mail::btn_removeMail)
                                           .Field("obj_outRedPoint", &UI_Mail::obj_outRedPoint)
                                           .Operation("BtnOpenSet", &UI_Mail::BtnOpenSet)
                                           .Operation("BtnCloseSet", &UI_Mail::BtnCloseSet)
                                           .Operation("BtnTakeItems", &UI_Mail::BtnTakeItems)
                                           .Operation("BtnRemoveMail", &UI_Mail::BtnRemoveMail);

// ==== the list

void UI_Mail::OnStarted()
{
    // States can also be sent while the panel is still open, without waiting for BtnCloseSet.
    BackendManager::me->sendingAll.Add(*this, [this] {
        if (!dicSaveReady_newsKey_status.empty()) Cloud_SaveStatsu();
    });
    AwakeGetNews();
}

void UI_Mail::AwakeGetNews()
{
    b_isSaving = true;
    const auto onNews = [this](const std::vector<TitleNews>& news) { OverSet(news); };
    const auto onError = [this](const BackendError& error) {
        LogError(error.Report());
        // Cleared before the retry, because AwakeGetNews sets it again. After the last try it
        // stays false, which is how BtnOpenSet knows that it may start over.
        b_isSaving = false;
        ReGetNews();
    };
    // Both callbacks use this component, which may be gone before the answer comes.
    BackendClient::GetTitleNews(BackendManager::me->WhileThisLasts(*this, onNews),
                                BackendManager::me->WhileThisLasts(*this, onError));
}

void UI_Mail::ReGetNews()
{
    // The first fetch isn't counted, so with three retries there are four fetches before it gives
    // up.
    if (_reconnectCount >= 3) return;

    ++_reconnectCount;
    AwakeGetNews();
}

void UI_Mail::OverSet(const std::vector<TitleNews>& news)
{
    b_isSaving = false;
    // Set for an empty list too, so that opening the panel doesn't fetch again just because there
    // are no mails.
    b_haveNews = true;
    for (const TitleNews& entry : news) AddMail(entry);
    // Comes after the mails are added, since its text depends on whether there are any.
    ShowNothing();
    CheckRedPoint();
}

// The part of a text for the player's language: "title|text".
static std::vector<std::string> InMyLanguage(const Json& content)
{
    // English steps in when the player's language is missing or its text is empty.
    std::string text = LenientText(content, BackendManager::language);
    if (text.empty()) text = LenientText(content, "English");
    std::vector<std::string> parts = UIManager::StringToStringList(text);
    // Makes both parts exist for the caller: "Hello" alone becomes the title "Hello" with an empty
    // text. Parts after the second are dropped.
    parts.resize(2);
    return parts;
}

// "1=1000|20=50"
static std::vector<ItemCount> ReadGifts(const std::string& get)
{
    std::vector<ItemCount> gifts;
    for (std::string_view entry : Rules::Pieces(get)) {
        const std::vector<int> numbers = Rules::Numbers(entry, '=');
        // An entry without a count still takes its place. "1=1000|20|5=2" gives three gifts, the
        // second of them empty, so the third keeps its own slot.
        gifts.push_back(numbers.size() < 2 ? ItemCount{} : ItemCount{numbers[0], numbers[1]});
    }
    return gifts;
}

void UI_Mail::AddMail(const TitleNews& news)
{
    const Json body = BackendManager::jsonStringToHashtable(news.body);
    if (!body.is_object() || !body.contains("content")) return LogError("mail without a content: " + news.newsId);
    // A mail that names no group is for everybody.
    if (body.contains("group") && LenientText(body, "group") != BackendManager::userGroup) return;
    // A known mail keeps its status and an unknown one starts as fresh. This stands after the
    // checks above, so that a mail for another group leaves no fresh entry to light the red point.
    const int status = SaveManager::me->dic_newsKey_status.try_emplace(news.newsId, fresh).first->second;
    // The news list may still hold a mail that the player has removed; its stored status keeps it
    // from coming back.
    if (status == removed) return;

    Mail& mail = dic_newsKey_mailHas[news.newsId];
    const std::vector<std::string> parts = InMyLanguage(body["content"]);
    mail.title = parts[0];
    mail.text = parts[1];
    if (body.contains("get")) mail.gifts = ReadGifts(LenientText(body, "get"));

    mail.row = AddRow<UI_MailRow>(*pageCach, *titleGrid);
    mail.row->tx_title->text = mail.title;
    mail.row->tx_time->text = PrintGeneral(FromUnix(news.published), BackendManager::language);
    // The id is copied, because the news entry doesn't outlast the answer while the button does.
    mail.row->Get<Button>()->pressed.Add(*this, [this, id = news.newsId] { PageBtnOnClick(id); });
    // Each fresh mail goes above the ones before it, so of several fresh mails the last in the
    // news stands on top.
    if (status == fresh) mail.row->object->SetFirst();
    ShowStatus(news.newsId);
}

void UI_Mail::CheckRedPoint()
{
    const auto b_fresh = [](const auto& mail) { return mail.second == fresh; };
    // This only switches the point on; BtnOpenSet switches it off.
    if (std::ranges::any_of(SaveManager::me->dic_newsKey_status, b_fresh)) obj_outRedPoint->SetActive(true);
}

// ==== opening and closing

void UI_Mail::BtnOpenSet()
{
    if (!b_haveNews && !b_isSaving) {  // every try has failed
        _reconnectCount = 0;
        AwakeGetNews();
    }
    // A press that has just restarted the fetch normally ends here too, and the panel opens on a
    // later one.
    if (b_isSaving) return UIManager::uiManager->CallPrompt(LG::St("L_tip_errcaozuopf"), Prompt::brief);
    UIManager::uiManager->SetOpenPannel_LastSibling_ShowBlur(*object);
    obj_outRedPoint->SetActive(false);
}

void UI_Mail::BtnCloseSet()
{
    if (!dicSaveReady_newsKey_status.empty()) Cloud_SaveStatsu();
    // Opening put the red point out, so mails that are still fresh have to light it again.
    CheckRedPoint();
    UIManager::uiManager->ClearBlur();
    UIManager::uiManager->SetClosePannel(*object);
}

void UI_Mail::Cloud_SaveStatsu()
{
    b_isSaving = true;
    std::vector<std::string> entries;
    // For example "abc|0" for a mail that is done and "abc|-1" for one that was removed.
    for (const auto& [newsKey, status] : dicSaveReady_newsKey_status)
        entries.push_back(newsKey + "|" + std::to_string(status));
    // The copy tells what this request carried, and only entries equal in both id and status are
    // erased. If a mail was sent as 0 and removed before the answer, its entry is now -1, doesn't
    // match and waits for the next request.
    const auto onAnswer = [this, sent = dicSaveReady_newsKey_status](const Json& answer) {
        b_isSaving = false;
        if (answer != true) return;  // they go with the next ones

        // The panel stays open while the game is in the background, so more may have been read since.
        std::erase_if(dicSaveReady_newsKey_status,
                      [&](const auto& entry) { return std::ranges::count(sent, entry) > 0; });
    };
    BackendManager::me->Ask("MailStatusSet", {{"rc_newsStatus", BackendManager::CloudList(entries)}},
                            BackendManager::me->WhileThisLasts(*this, onAnswer));
}

// ==== the selected mail

void UI_Mail::ShowNothing()
{
    selectNewsKey.clear();
    tx_title->text.clear();
    tx_des->text = LG::St(dic_newsKey_mailHas.empty() ? "L_meiyoujian" : "L_qingxuanyoujian");
    SetItemShow({});
    btn_take->object->SetActive(false);
    btn_isTakeOver->SetActive(false);
    btn_removeMail->object->SetActive(false);
}

void UI_Mail::PageBtnOnClick(const std::string& newsKey)
{
    selectNewsKey = newsKey;
    const Mail& mail = dic_newsKey_mailHas.at(newsKey);
    tx_title->text = mail.title;
    tx_des->text = mail.text;
    UIManager::RestGrid(*tx_des->object);
    btn_removeMail->object->SetActive(true);
    SetItemShow(mail.gifts);

    // The reference stays valid while other entries are added, as the dictionary is a map.
    int& status = SaveManager::me->dic_newsKey_status[newsKey];
    // A mail with gifts is left as it is until they are claimed. One that is already done isn't
    // queued again each time it is read.
    if (mail.gifts.empty() && status != done) status = dicSaveReady_newsKey_status[newsKey] = done;
    // All rows are refreshed, because the one selected before has to lose its mark.
    for (const auto& [id, other] : dic_newsKey_mailHas) ShowStatus(id);
}

void UI_Mail::SetItemShow(const std::vector<ItemCount>& gifts)
{
    // Runs over the slots and not the gifts, so that slots filled by the mail shown before are
    // hidden again.
    for (size_t slot = 0; slot < items.size(); ++slot) {
        if (slot < gifts.size() && gifts[slot].count > 0)
            items[slot]->ShowItem(gifts[slot].item, std::to_string(gifts[slot].count));
        else
            items[slot]->object->SetActive(false);
    }
}

void UI_Mail::ShowStatus(const std::string& newsKey)
{
    const Mail& mail = dic_newsKey_mailHas.at(newsKey);
    const bool b_done = SaveManager::me->dic_newsKey_status[newsKey] == done;
    mail.row->redPoint->SetActive(!b_done);
    mail.row->im_readyGet->SetActive(!b_done);
    mail.row->im_getOver->SetActive(b_done);
    mail.row->im_selected->SetActive(newsKey == selectNewsKey);
    // The buttons below belong to the whole panel and describe the selected mail; another row must
    // not change them.
    if (newsKey != selectNewsKey) return;
    btn_take->object->SetActive(!mail.gifts.empty() && !b_done);
    btn_isTakeOver->SetActive(!mail.gifts.empty() && b_done);
}

// A mail whose claim is refused keeps its gifts.
void UI_Mail::BtnTakeItems()
{
    if (UIManager::openWait) return;
    // The key is copied, since another mail may be selected before the answer comes. This part
    // touches only the player's data, while show needs the panel and must follow it, because
    // ShowStatus reads the status written here.
    const auto book = [newsKey = selectNewsKey](const Json& answer) {
        for (const ItemCount& gift : Rewards::Receive(answer)) {
            SaveManager::me->CallGetItemTip(gift.item, int(gift.count));
            if (gift.item == Item::gold || gift.item == Item::diamonds) Rewards::Fly({gift});
        }
        SaveManager::me->dic_newsKey_status[newsKey] = done;  // the backend knows
    };
    const auto show = [this, newsKey = selectNewsKey](const Json&) { ShowStatus(newsKey); };
    BackendManager::me->AskWaiting(*this, "MailItemTake", {{"rc_newsID", selectNewsKey}}, {book, show});
}

void UI_Mail::BtnRemoveMail()
{
    int& status = SaveManager::me->dic_newsKey_status[selectNewsKey];
    // Not done means that gifts are still unclaimed, because selecting a mail without gifts has
    // already made it done.
    if (status != done) return UIManager::uiManager->CallPrompt(LG::St("L_youweilqdwp"), Prompt::brief);

    // Replaces a status of 0 that may still be waiting to be sent for this mail.
    status = dicSaveReady_newsKey_status[selectNewsKey] = removed;
    // The row is reached through the mail's entry, so it goes first. ShowNothing comes after both,
    // as it clears the key used here and checks whether any mail is left.
    dic_newsKey_mailHas.at(selectNewsKey).row->object->Destroy();
    dic_newsKey_mailHas.erase(selectNewsKey);
    ShowNothing();
    UIManager::uiManager->CallPrompt(LG::L_zxchenggong, Prompt::brief);
}

}  // namespace MyGame
