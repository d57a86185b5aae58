// Gift boxes from the bag, and the three qualities of random boxes whose contents are rolled ahead.
#include <algorithm>

#include "backend/Booking.h"
#include "backend/functions/Functions.h"
#include "rules/RandomBoxes.h"
#include "rules/Store.h"

namespace MyGame::Backend {

static std::vector<ItemCount> RollContent(Call& call, int quality)
{
    return Rules::ReadPack(call.AnyOf(call.server.boxContents[quality])).items;
}

static int QualityOf(int item)
{
    for (size_t quality = 0; quality < std::size(Rules::boxQualities); ++quality)
        if (Rules::boxQualities[quality].item == item) return int(quality);
    return -1;
}

// Opens all boxes of one line at once. The answer lists the sum.
Json OpenBox(Call& call)
{
    constexpr int64_t mostAtOnce = 10000;  // nobody earns as many
    const int item = call.Int("rc_boxLine");
    const int quality = QualityOf(item);
    const int64_t boxes = std::min(call.account.Stock(item), mostAtOnce);
    if (quality < 0 || boxes <= 0) return "0";

    Goods goods;
    for (int64_t box = 0; box < boxes; ++box)
        for (const ItemCount& content : RollContent(call, quality)) Rules::AddTo(goods.items, content);
    Charge(call.account, item, boxes);
    Give(call, goods);
    return ItemList(goods.items);
}

// {"A_Data":[{"1":500}],"S_Data":[…],"SS_Data":[…],"havePoint":15,"_canGetChildID":2}: one object for each box
static Json ReadyBoxes(Call& call)
{
    constexpr size_t readyOfEach = 20;
    RandomBoxes& boxes = call.account.boxes;
    Json answer = Json::object();
    for (size_t quality = 0; quality < boxes.ready.size(); ++quality) {
        auto& ready = boxes.ready[quality];
        while (ready.size() < readyOfEach) ready.push_back(RollContent(call, int(quality)));

        Json& list = answer[std::string(Rules::boxQualities[quality].name) + "_Data"] = Json::array();
        for (const std::vector<ItemCount>& content : ready) {
            Json& box = list.emplace_back(Json::object());
            for (const ItemCount& inside : content) box[std::to_string(inside.item)] = inside.count;
        }
    }
    answer["havePoint"] = boxes.points;
    answer["_canGetChildID"] = boxes.step;
    return answer;
}

Json EnemyRandomBox_GetData(Call& call) { return ReadyBoxes(call); }

// The client reports which of the ready contents it has used, by their indices in the list it was sent, and
// the reward boxes it has earned. Those boxes themselves arrive with the coins.
Json EnemyRandomBox_UpAndGetNew(Call& call)
{
    Account& account = call.account;
    constexpr const char* lists[] = {"rc_upA", "rc_upS", "rc_upSS"};
    for (size_t quality = 0; quality < account.boxes.ready.size(); ++quality) {
        auto& ready = account.boxes.ready[quality];
        const Rules::BoxQuality& rules = Rules::boxQualities[quality];

        std::vector<int> used;
        for (const std::string& item : call.List(lists[quality]))
            if (const std::vector<int> place = ReadEntry(item, 1); !place.empty()) used.push_back(place[0]);
        std::ranges::sort(used, std::greater());
        used.erase(std::unique(used.begin(), used.end()), used.end());

        for (int place : used) {
            if (place < 0 || place >= int(ready.size())) continue;
            Charge(account, rules.item, 1);
            Give(call, {.items = ready[place]});
            ready.erase(ready.begin() + place);
            account.boxes.points += rules.points;
        }
    }
    for (const std::string& name : call.List("rc_getSliderBoxes"))
        for (const Rules::BoxQuality& quality : Rules::boxQualities)
            if (quality.name == name) account.boxes.points = std::max(account.boxes.points - quality.needPoints, 0);

    account.boxes.step = call.Int("rc_canGetChildID", 0, int(std::size(Rules::qualityShunXu)) - 1);
    return ReadyBoxes(call);
}

}  // namespace MyGame::Backend
