#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "rules/Items.h"

namespace MyGame {

class UI_RewardSlot;

// One mail in the list.
class UI_MailRow : public engine::Component {
public:
    engine::Ref<engine::Text> tx_title, tx_time;
    engine::Ref<engine::Object> redPoint, im_readyGet, im_getOver, im_selected;

private:
    static const engine::Class<UI_MailRow> listed;
};

// Mails from the game's operators, some with gifts. They are fetched once when the lobby opens; what was read or
// removed is sent when the panel closes.
class UI_Mail : public engine::Component {
    engine::Ref<engine::Text> tx_title, tx_des;  // of the selected mail
    engine::Ref<engine::Object> btn_isTakeOver;  // its gifts are taken
    engine::Ref<engine::Object> pageCach;        // template of a row
    engine::Ref<engine::Object> titleGrid;
    std::vector<engine::Ref<UI_RewardSlot>> items;  // a slot for each gift
    engine::Ref<engine::Button> btn_take, btn_removeMail;
    engine::Ref<engine::Object> obj_outRedPoint;  // in the lobby

    // As SaveManager::dic_newsKey_status keeps it for each news id.
    enum Status { removed = -1, done = 0, fresh = 1 };

    struct Mail {
        std::string title, text;
        std::vector<ItemCount> gifts;  // one without a count leaves its slot empty
        engine::Ref<UI_MailRow> row;
    };
    std::map<std::string, Mail> dic_newsKey_mailHas;
    std::string selectNewsKey;
    std::map<std::string, int> dicSaveReady_newsKey_status;  // not sent yet
    bool b_isSaving = false;                                 // mails or their states are on their way
    bool b_haveNews = false;
    int _reconnectCount = 0;

    void OnStarted() override;
    void AwakeGetNews();
    void ReGetNews();  // after a failure, three times at most
    void OverSet(const std::vector<engine::TitleNews>& news);
    void AddMail(const engine::TitleNews& news);
    void CheckRedPoint();

    void BtnOpenSet();
    void BtnCloseSet();
    void Cloud_SaveStatsu();

    void ShowNothing();
    void PageBtnOnClick(const std::string& newsKey);
    void SetItemShow(const std::vector<ItemCount>& gifts);
    void ShowStatus(const std::string& newsKey);
    void BtnTakeItems();
    void BtnRemoveMail();

    static const engine::Class<UI_Mail> listed;
};

}  // namespace MyGame
