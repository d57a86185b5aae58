#pragma once
#include <string>

#include "engine/Names.h"
#include "engine/core/Asset.h"
#include "engine/core/Component.h"

namespace MyGame {

class UI_TalentPoint;

// What a tooltip describes. Its buttons depend on that.
enum class DescriptionType {
    none,  // not filled in: nothing opens
    item,
    talent,      // in the slot of a role
    talentBook,  // anywhere else
    tansfer,     // a skill that comes with a breakthrough
    tech,
    box,  // offers to open all boxes of this item instead
    inputDes,
    skill,
};

// Gives a button a tooltip. Switched off it opens none.
class UI_Description : public engine::Component {
public:
    DescriptionType type{};
    std::string des;                        // "Title<br><#B5D1FF><size=85%>text" shows a title
    engine::AssetRef<engine::Sprite> icon;  // beside the title, if it has one
    int _line = 0;                          // of the item or talent; the number of a technology node in its row
    std::string btnName;                    // empty: no action button
    bool b_lock = false;                    // a tap opens nothing
    std::string selectTalentBookKey;

    void SetItemDes(int _itemLine);  // its text, how many the player has, and where it comes from
    void SetTalentDes(int _talentLine, int _level, int _quality, int _star, const std::string& talentBookKey = "",
                      const UI_TalentPoint* uI_TalentPoint = nullptr);
    void SetTansferDes(const std::string& text);
    void SetTechDes(const std::string& text, const engine::AssetRef<engine::Sprite>& sprite, int i);

    bool StausCheckOver() const;  // it describes something, and that is no talent

    // ---- for scene files: a fixed item, or a term
    bool b_setThisItem = false;
    int _setItemline = 0;
    bool b_inputDes = false;
    std::string inputDes;

private:
    void OnStarted() override;

    static const engine::Class<UI_Description> listed;
};

}  // namespace MyGame
