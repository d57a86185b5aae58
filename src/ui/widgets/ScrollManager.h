#pragma once
#include "engine/core/Component.h"

namespace MyGame {

// Makes the content of a list as high as its rows need.
class ScrollManager : public engine::Component {
public:
    void SetThisScoll();           // after the list was filled
    void ReSetScollSizeAndGrid();  // measures, and goes back to the first row
    void ReSetScollSize();

    bool b_gridPosSetOver = false;  // the next SetThisScoll does nothing
    bool b_setOver = false;         // it was measured before it started

private:
    int _startChild = 0;           // the first that is a row
    float _oneSize = 30;           // of a row
    bool b_baseAdd = false;        // the rows are added to its first height; without it the list only grows
    bool b_notStartAwake = false;  // it does not measure by itself
    float sizeSaveY = 0;

    void OnStarted() override;

    static const engine::Class<ScrollManager> listed;
};

}  // namespace MyGame
