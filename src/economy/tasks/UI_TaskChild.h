#pragma once
#include <map>
#include <string>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

struct TaskDataClass;

// One task.
class UI_TaskChild : public engine::Component {
public:
    void AwkSetData(const std::string& type, int line);
    void ResetTask();  // shows how far it is
    void BtnOK();      // only closes the panel: what was taken waits for the next close
    static bool B_WeekOrDayly(const std::string& type) { return type == "daily" || type == "week"; }  // has a page

    int Line() const { return _myDataLine; }
    bool B_CanTake() const;
    bool B_Taken() const { return b_dailyWeekIsOver; }

private:
    engine::Ref<engine::Text> tx_inDes, tx_progress;
    engine::Ref<engine::Slider> slider_progress;
    engine::Ref<engine::Object> mark_over;
    engine::Ref<engine::Button> btn_complet;
    engine::Ref<engine::Image> im_complet;  // a reward, on the button
    engine::Ref<engine::Text> tx_complet_Count;
    engine::Ref<engine::Object> iconGrid;

    std::string thisType;
    int _myDataLine = 0;
    bool b_dailyWeekIsOver = false;

    const TaskDataClass& Task() const;
    std::map<int, bool>& MyDicTask() const;  // with the other tasks of its kind
    std::map<int, int>& MyDicOverCountTask() const;

    void ShowItem();
    void BtnComplet();
    bool B_DataError() const;  // there is nothing to take
    void Take();
    void SaveToReadyDic() const;  // the backend hears of it when the panel closes
    void OverTaskMainLocalSet();

    static const engine::Class<UI_TaskChild> listed;
};

}  // namespace MyGame
