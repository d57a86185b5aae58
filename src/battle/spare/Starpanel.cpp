/*
 * Switches star images on and off for a number, and takes the backgrounds away when that number is
 * no plain count.
 */
#include "battle/spare/Starpanel.h"

#include "engine/core/Class.h"
#include "engine/ui/Image.h"

namespace MyGame {

const engine::Class<Starpanel> Starpanel::listed = engine::Class<Starpanel>("Starpanel")
                                                       .Field("stars", &Starpanel::stars)
                                                       .Field("starsBG", &Starpanel::starsBG)
                                                       .Operation("StarContrl", &Starpanel::StarContrl);

void Starpanel::StarContrl(int i)
{
    const bool b_count = i >= 1 && i <= 3;
    // Stars count from 1, the list from 0. With i = 2 the first two are lit and the third goes
    // dark, whatever was shown before.
    for (int star = 1; star <= int(stars.size()); ++star)
        stars[star - 1]->SetEnabled(b_count ? star <= i : i == 4 && star == 3);
    if (b_count) return;
    for (const auto& background : starsBG) background->SetEnabled(false);
}

}  // namespace MyGame
