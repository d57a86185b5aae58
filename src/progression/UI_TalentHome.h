#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/core/Component.h"

namespace engine {
class Image;
class Slider;
class Text;
template <class T>
class Class;
}  // namespace engine

namespace MyGame {

class TalentFace;
class UI_RecomendScroll;
class UI_TalentHomeHead;

// All talents of the game. The player sees what each can do and raises the levels of those he owns; new levels are sent
// when the screen closes.
class UI_TalentHome : public engine::Component {
public:
    static engine::Ref<UI_TalentHome> me;

    void BtnOpenSet();
    void OpenMeFrmRoleSet(int _talentLine);  // at this talent
    void BtnCloseSetSave();

    void SelectChoicePannelPage(int id);  // 0 owned, 98 the best first, 99 the best last
    void ResetLeft(UI_TalentHomeHead& head);
    void BtnLevelUp();

    std::map<int, engine::Ref<UI_TalentHomeHead>> dic_talentLine_headCom;  // every talent has one

    std::string GetTalentDes(int _talentLine, int _level, int _star) const;  // for tooltips

private:
    void OnCreated() override;

    static const engine::Class<UI_TalentHome> listed;
};

}  // namespace MyGame
