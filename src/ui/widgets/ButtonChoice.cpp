/*
 * Holds no logic of its own: it only makes the parts of the button known by name, so that other
 * code can reach them through the public fields.
 */
#include "ui/widgets/ButtonChoice.h"

#include "engine/core/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace MyGame {

using namespace engine;

// Each part is registered as optional, so code that fills a button has to reckon with parts that
// are not set.
const Class<ButtonChoice> ButtonChoice::listed = Class<ButtonChoice>("ButtonChoice")
                                                     .Optional("cost", &ButtonChoice::cost)
                                                     .Optional("haveCount", &ButtonChoice::haveCount)
                                                     .Optional("mettleImage", &ButtonChoice::mettleImage)
                                                     .Optional("jobImage", &ButtonChoice::jobImage)
                                                     .Optional("chPoint", &ButtonChoice::chPoint)
                                                     .Optional("detail", &ButtonChoice::detail)
                                                     .Optional("content", &ButtonChoice::content);

}  // namespace MyGame
