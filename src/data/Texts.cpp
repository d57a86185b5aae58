/*
 * Ties quoted field names to the members of dialogue steps and text entries. Both objects are
 * static and are built when this file's statics are initialised.
 */
#include "data/Texts.h"

#include "data/TableRows.h"

namespace MyGame {

// The two wait conditions add up: with _wave 2 and _triggerWvTime 1.5 a step waits for both the
// waves and the clock.
static const auto dialogueRows = TableRows<DialogueDataClass>("DialogueDataClass")
                                     .Field("name", &DialogueDataClass::name)
                                     .Field("_wave", &DialogueDataClass::_wave)
                                     .Field("_triggerWvTime", &DialogueDataClass::_triggerWvTime)
                                     .Field("headPath", &DialogueDataClass::headPath)
                                     .Field("des1", &DialogueDataClass::des1)
                                     .Field("des2", &DialogueDataClass::des2)
                                     .Field("des3", &DialogueDataClass::des3)
                                     .Field("_guideShowID", &DialogueDataClass::_guideShowID)
                                     .Field("_lessTaskID", &DialogueDataClass::_lessTaskID);

// Here name is shown text and not just a label for the row, so changing it changes what players
// read.
static const auto stringStringRows = TableRows<StringStringDataClass>("StringStringDataClass")
                                         .Field("name", &StringStringDataClass::name)
                                         .Field("string0", &StringStringDataClass::string0)
                                         .Field("string1", &StringStringDataClass::string1);

}  // namespace MyGame
