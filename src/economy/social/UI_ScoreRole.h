#pragma once
#include <map>
#include <string>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/text/Json.h"

namespace MyGame {

// What players think of the selected role. Everybody may read; those who know the game well enough may write.
class UI_ScoreRole : public engine::Component {
public:
    static engine::Ref<UI_ScoreRole> me;

    enum Vote { up, down, report };
    bool B_MayVote() const;                             // on comments about this role, for now
    int AddVote(const std::string& userID, Vote vote);  // is sent when the panel closes; answers the new count

private:
    engine::Ref<engine::Object> grid, UI_ScoreChildCach;
    engine::Ref<engine::Object> im_load, im_No, im_FreezInput;  // the last keeps the player from writing
    engine::Ref<engine::Image> im_head;
    engine::Ref<engine::InputField> input_content;

    engine::Json scoreData;  // role to player to comment
    bool b_haveData = false;
    int _selectTank = -1;
    int _lastTank = -1;                          // whose comments are listed
    std::map<std::string, int> dic_userID_type;  // votes by the player who wrote

    void OnCreated() override { me = *this; }
    void OnStarted() override;

    void BtnCallMe();
    void BtnCloseMe();
    void SendVotes();
    void LoadData();
    void CreatChild();
    void BtnGoScore();
    int Count(const char* kind) const;
    void CountOne(const char* kind) const;

    static const engine::Class<UI_ScoreRole> listed;
};

}  // namespace MyGame
