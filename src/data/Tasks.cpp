/*
 * Ties quoted field names to the members of a task row, in one static object that is built when
 * this file's statics are initialised. Tasks.h brings in Texts.h because a task can refer to a
 * dialogue row through a TableRef.
 */
#include "data/Tasks.h"

#include "data/TableRows.h"

namespace MyGame {

// The type and the id together pick the events that count, and _needCoun is how many are needed;
// the same number stands in for [f1] in des.
static const auto taskRows = TableRows<TaskDataClass>("TaskDataClass")
                                 .Field("name", &TaskDataClass::name)
                                 .Field("tip", &TaskDataClass::tip)
                                 .Field("des", &TaskDataClass::des)
                                 .Field("tip_des", &TaskDataClass::tip_des)
                                 .Field("type", &TaskDataClass::type)
                                 .Field("id", &TaskDataClass::id)
                                 .Field("_needCoun", &TaskDataClass::_needCoun)
                                 .Field("factorID", &TaskDataClass::factorID)
                                 .Field("item1", &TaskDataClass::item1)
                                 .Field("item2", &TaskDataClass::item2)
                                 .Field("item3", &TaskDataClass::item3)
                                 .Field("_star", &TaskDataClass::_star)
                                 .Field("story", &TaskDataClass::story)
                                 .Field("dialogueData", &TaskDataClass::dialogueData)
                                 .Field("_guideID", &TaskDataClass::_guideID);

}  // namespace MyGame
