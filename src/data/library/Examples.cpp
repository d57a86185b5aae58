/*
 * Turns example rows into text and back, and gives the fields and operations of the example
 * components the names they are listed under. The two FieldRules specialisations come first, since
 * C++ wants a specialisation declared before the first use that would instantiate the general
 * template. The listed objects and the two TableRows objects are built during static
 * initialisation, in the order in which they stand here. The methods at the end work on the fields
 * of their own component, and all but one of them write to the log.
 */
#include "data/library/Examples.h"

#include "data/TableRows.h"
#include "data/library/CollectionFields.h"
#include "engine/core/Log.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/Texture.h"

// An entry of a list of structs is written field by field: "3|0.5|text". Fields left out keep their defaults.
template <>
struct engine::FieldRules<VeskoEngine::Examples::ExampleContent> {
    using Content = VeskoEngine::Examples::ExampleContent;

    // Takes one cell per field, in the order FieldsOf gives, so a cell's place alone tells which
    // field it belongs to. For "3||hi" the cells are "3", an empty one and "hi": IntExample
    // becomes 3, FloatExample isn't touched, StringExample becomes hi, and the remaining fields
    // meet empty cells. An empty cell doesn't reset its field, so content has to come in fresh if
    // defaults are wanted. On a false return, the cells before the bad one have already been
    // written to content.
    static bool Read(Content& content, std::string_view text, Binder& binder)
    {
        for (const FieldInfo& field : FieldsOf<Content>()) {
            // With no bar left, find gives npos and substr takes all the rest, so the last cell
            // needs no bar after it. The view points at the characters themselves, so it stays
            // good when text is shortened in the next line.
            const std::string_view cell = text.substr(0, text.find('|'));
            // Drops the cell and its bar. The last cell has no bar, so size + 1 would reach past
            // the end, which remove_prefix doesn't allow: for "hi" that would be 3 of 2
            // characters, and min makes it 2.
            text.remove_prefix(std::min(cell.size() + 1, text.size()));
            // The emptiness test has to come first: it keeps an empty cell away from the field's
            // reader, which could otherwise fail on it or overwrite the default.
            if (!cell.empty() && !field.type->read(field.In(&content), cell, binder)) return false;
        }
        // Text left over after the last field means more cells than fields, and the entry is
        // refused. A single bar after the last field's cell still passes, since it was dropped
        // together with that cell.
        return text.empty();
    }
    // Writes every field that FieldsOf gives, also those that still hold their defaults, so each
    // cell stands where Read looks for it. The unnamed second parameter plays no part.
    static std::string Print(const Content& content, std::string_view)
    {
        std::string text;
        // The bar goes before each cell, which spares a test for the first one. A field that
        // prints as nothing still gets its bar, so the cells after it keep their place.
        for (const FieldInfo& field : FieldsOf<Content>()) text += "|" + field.type->print(field.In(&content), {});
        // Cuts off the bar before the first cell: "|3|0.5" becomes "3|0.5". This needs at least
        // one field, as substr(1) throws on an empty string.
        return text.substr(1);
    }
    static void Copy(const Content& from, Content& to)
    {
        // Each field's own type does the copying. A member that FieldsOf doesn't give stays in the
        // target as it was.
        for (const FieldInfo& field : FieldsOf<Content>()) field.type->copy(field.In(&from), field.In(&to));
    }
};

// Makes a table look in text just like the bare list of its rows: all three methods pass
// table.Rows on to the rules for a vector of entries. Nothing is written for the table itself, so
// there is no header to skip when reading.
template <>
struct engine::FieldRules<VeskoEngine::Examples::ExampleTable> {
    using Table = VeskoEngine::Examples::ExampleTable;
    using Rows = FieldRules<std::vector<VeskoEngine::Examples::ExampleContent>>;

    static bool Read(Table& table, std::string_view text, Binder& binder)
    {
        // The vector's verdict is the table's: a false from it goes straight back to the caller.
        return Rows::Read(table.Rows, text, binder);
    }
    static std::string Print(const Table& table, std::string_view key) { return Rows::Print(table.Rows, key); }
    static void Copy(const Table& from, Table& to) { Rows::Copy(from.Rows, to.Rows); }
};

namespace VeskoEngine::Examples {

// The string is the listed name, the member pointer says where the value lies, and the two are
// tied together only here. If a member is renamed, the compiler catches the old pointer but not
// the old string.
const engine::Class<ExampleClass> ExampleClass::listed = engine::Class<ExampleClass>("ExampleClass")
                                                             .Field("IntValue", &ExampleClass::IntValue)
                                                             .Field("StringValue", &ExampleClass::StringValue);

// The first three fields match the text "3|0.5|text": IntExample takes 3, FloatExample 0.5 and
// StringExample text. Cells carry no names, so moving a Field call can change which cell a field
// is read from.
static const auto exampleRows = TableRows<ExampleContent>("ExampleContent")
                                    .Field("IntExample", &ExampleContent::IntExample)
                                    .Field("FloatExample", &ExampleContent::FloatExample)
                                    .Field("StringExample", &ExampleContent::StringExample)
                                    .Field("Vector2Example", &ExampleContent::Vector2Example)
                                    .Field("Vector3Example", &ExampleContent::Vector3Example)
                                    .Field("Vector4Example", &ExampleContent::Vector4Example)
                                    .Field("EnumExample", &ExampleContent::EnumExample)
                                    .Field("ObjectRefExample", &ExampleContent::ObjectRefExample);

// Seventeen fields, one more than the list, queue and stack showcases have: only here are
// quaternions shown. Operation lists a method by name in the same way as Field lists a member.
// Vecctor3ArrayExample is spelled alike in string and member, and the string alone decides the
// listed name.
const engine::Class<ArrayShowcase> ArrayShowcase::listed =
    engine::Class<ArrayShowcase>("ArrayShowcase")
        .Field("BoolArrayExample", &ArrayShowcase::BoolArrayExample)
        .Field("IntArrayExample", &ArrayShowcase::IntArrayExample)
        .Field("FloatArrayExample", &ArrayShowcase::FloatArrayExample)
        .Field("StringArrayExample", &ArrayShowcase::StringArrayExample)
        .Field("EnumArrayExample", &ArrayShowcase::EnumArrayExample)
        .Field("Vector2ArrayExample", &ArrayShowcase::Vector2ArrayExample)
        .Field("Vecctor3ArrayExample", &ArrayShowcase::Vecctor3ArrayExample)
        .Field("Vector4ArrayExample", &ArrayShowcase::Vector4ArrayExample)
        .Field("QuaternionArrayExample", &ArrayShowcase::QuaternionArrayExample)
        .Field("ColorArrayExample", &ArrayShowcase::ColorArrayExample)
        .Field("SceneObjectArrayExample", &ArrayShowcase::SceneObjectArrayExample)
        .Field("TransformArrayExample", &ArrayShowcase::TransformArrayExample)
        .Field("Rigidbody2DArrayExample", &ArrayShowcase::Rigidbody2DArrayExample)
        .Field("RigidbodyArrayExample", &ArrayShowcase::RigidbodyArrayExample)
        .Field("SpriteArrayExample", &ArrayShowcase::SpriteArrayExample)
        .Field("TextureArrayExample", &ArrayShowcase::TextureArrayExample)
        .Field("MaterialArrayExample", &ArrayShowcase::MaterialArrayExample)
        .Operation("ShowIntArray", &ArrayShowcase::ShowIntArray);

// The names give the key's type first and the value's second, so IntVector2 and Vector2Int are
// different fields with the roles swapped. Keep that order when adding one, as string and pointer
// have to name the same pair.
const engine::Class<DictionaryShowcase> DictionaryShowcase::listed =
    engine::Class<DictionaryShowcase>("DictionaryShowcase")
        .Field("IntBoolDictionaryExample", &DictionaryShowcase::IntBoolDictionaryExample)
        .Field("IntIntDictionaryExample", &DictionaryShowcase::IntIntDictionaryExample)
        .Field("IntFloatDictionaryExample", &DictionaryShowcase::IntFloatDictionaryExample)
        .Field("IntStringDictionaryExample", &DictionaryShowcase::IntStringDictionaryExample)
        .Field("FloatBoolDictionaryExample", &DictionaryShowcase::FloatBoolDictionaryExample)
        .Field("FloatIntDictionaryExample", &DictionaryShowcase::FloatIntDictionaryExample)
        .Field("FloatFloatDictionaryExample", &DictionaryShowcase::FloatFloatDictionaryExample)
        .Field("FloatStringDictionaryExample", &DictionaryShowcase::FloatStringDictionaryExample)
        .Field("StringBoolDictionaryExample", &DictionaryShowcase::StringBoolDictionaryExample)
        .Field("StringIntDictionaryExample", &DictionaryShowcase::StringIntDictionaryExample)
        .Field("StringFloatDictionaryExample", &DictionaryShowcase::StringFloatDictionaryExample)
        .Field("StringStringDictionaryExample", &DictionaryShowcase::StringStringDictionaryExample)
        .Field("StringEnumDictionaryExample", &DictionaryShowcase::StringEnumDictionaryExample)
        .Field("IntVector2DictionaryExample", &DictionaryShowcase::IntVector2DictionaryExample)
        .Field("FloatVector2DictionaryExample", &DictionaryShowcase::FloatVector2DictionaryExample)
        .Field("StringVector2DictionaryExample", &DictionaryShowcase::StringVector2DictionaryExample)
        .Field("Vector2IntDictionaryExample", &DictionaryShowcase::Vector2IntDictionaryExample)
        .Field("Vector2FloatDictionaryExample", &DictionaryShowcase::Vector2FloatDictionaryExample)
        .Field("Vector2StringDictionaryExample", &DictionaryShowcase::Vector2StringDictionaryExample)
        .Field("Vector2BoolDictionaryExample", &DictionaryShowcase::Vector2BoolDictionaryExample);

// Only data and no operation: a list's fields are listed just as an array's are, and the element
// type comes from the member pointer.
const engine::Class<ListShowcase> ListShowcase::listed =
    engine::Class<ListShowcase>("ListShowcase")
        .Field("BoolListExample", &ListShowcase::BoolListExample)
        .Field("IntListExample", &ListShowcase::IntListExample)
        .Field("FloatListExample", &ListShowcase::FloatListExample)
        .Field("StringListExample", &ListShowcase::StringListExample)
        .Field("EnumListExample", &ListShowcase::EnumListExample)
        .Field("Vector2ListExample", &ListShowcase::Vector2ListExample)
        .Field("Vecctor3ListExample", &ListShowcase::Vecctor3ListExample)
        .Field("Vector4ListExample", &ListShowcase::Vector4ListExample)
        .Field("ColorListExample", &ListShowcase::ColorListExample)
        .Field("SceneObjectListExample", &ListShowcase::SceneObjectListExample)
        .Field("TransformListExample", &ListShowcase::TransformListExample)
        .Field("Rigidbody2DListExample", &ListShowcase::Rigidbody2DListExample)
        .Field("RigidbodyListExample", &ListShowcase::RigidbodyListExample)
        .Field("SpriteListExample", &ListShowcase::SpriteListExample)
        .Field("TextureListExample", &ListShowcase::TextureListExample)
        .Field("MaterialListExample", &ListShowcase::MaterialListExample);

// The same sixteen element types as in ListShowcase, so an element type added to one of these
// classes needs its own member and Field call in the others.
const engine::Class<QueueShowcase> QueueShowcase::listed =
    engine::Class<QueueShowcase>("QueueShowcase")
        .Field("BoolQueueExample", &QueueShowcase::BoolQueueExample)
        .Field("IntQueueExample", &QueueShowcase::IntQueueExample)
        .Field("FloatQueueExample", &QueueShowcase::FloatQueueExample)
        .Field("StringQueueExample", &QueueShowcase::StringQueueExample)
        .Field("EnumQueueExample", &QueueShowcase::EnumQueueExample)
        .Field("Vector2QueueExample", &QueueShowcase::Vector2QueueExample)
        .Field("Vecctor3QueueExample", &QueueShowcase::Vecctor3QueueExample)
        .Field("Vector4QueueExample", &QueueShowcase::Vector4QueueExample)
        .Field("ColorQueueExample", &QueueShowcase::ColorQueueExample)
        .Field("SceneObjectQueueExample", &QueueShowcase::SceneObjectQueueExample)
        .Field("TransformQueueExample", &QueueShowcase::TransformQueueExample)
        .Field("Rigidbody2DQueueExample", &QueueShowcase::Rigidbody2DQueueExample)
        .Field("RigidbodyQueueExample", &QueueShowcase::RigidbodyQueueExample)
        .Field("SpriteQueueExample", &QueueShowcase::SpriteQueueExample)
        .Field("TextureQueueExample", &QueueShowcase::TextureQueueExample)
        .Field("MaterialQueueExample", &QueueShowcase::MaterialQueueExample);

// Follows QueueShowcase field by field; only the container type differs.
const engine::Class<StackShowcase> StackShowcase::listed =
    engine::Class<StackShowcase>("StackShowcase")
        .Field("BoolStackExample", &StackShowcase::BoolStackExample)
        .Field("IntStackExample", &StackShowcase::IntStackExample)
        .Field("FloatStackExample", &StackShowcase::FloatStackExample)
        .Field("StringStackExample", &StackShowcase::StringStackExample)
        .Field("EnumStackExample", &StackShowcase::EnumStackExample)
        .Field("Vector2StackExample", &StackShowcase::Vector2StackExample)
        .Field("Vecctor3StackExample", &StackShowcase::Vecctor3StackExample)
        .Field("Vector4StackExample", &StackShowcase::Vector4StackExample)
        .Field("ColorStackExample", &StackShowcase::ColorStackExample)
        .Field("SceneObjectStackExample", &StackShowcase::SceneObjectStackExample)
        .Field("TransformStackExample", &StackShowcase::TransformStackExample)
        .Field("Rigidbody2DStackExample", &StackShowcase::Rigidbody2DStackExample)
        .Field("RigidbodyStackExample", &StackShowcase::RigidbodyStackExample)
        .Field("SpriteStackExample", &StackShowcase::SpriteStackExample)
        .Field("TextureStackExample", &StackShowcase::TextureStackExample)
        .Field("MaterialStackExample", &StackShowcase::MaterialStackExample);

// Each field is listed under its member's own name, MyNameIsNotTheSame among them, and with
// nothing about limits or looks.
const engine::Class<DecorativeAttributeShowcase> DecorativeAttributeShowcase::listed =
    engine::Class<DecorativeAttributeShowcase>("DecorativeAttributeShowcase")
        .Field("ImFixedSizeArrayToEnum", &DecorativeAttributeShowcase::ImFixedSizeArrayToEnum)
        .Field("ImEnumFlagButBoolArray", &DecorativeAttributeShowcase::ImEnumFlagButBoolArray)
        .Field("ImEnumButton", &DecorativeAttributeShowcase::ImEnumButton)
        .Field("ImIndentedYeah", &DecorativeAttributeShowcase::ImIndentedYeah)
        .Field("MyNameIsNotTheSame", &DecorativeAttributeShowcase::MyNameIsNotTheSame)
        .Field("ImCanBeIncreased", &DecorativeAttributeShowcase::ImCanBeIncreased)
        .Field("ImCannotBeNegativeValue", &DecorativeAttributeShowcase::ImCannotBeNegativeValue)
        .Field("IHaveNoLabel", &DecorativeAttributeShowcase::IHaveNoLabel)
        .Field("ImNotEditable", &DecorativeAttributeShowcase::ImNotEditable);

// CustomStructList holds whole ExampleContent entries, and those are what the entry rules at the
// top are for. CustomClassList holds references to components instead and has no rules of its own
// here.
const engine::Class<HowToMakeYourOwnCustomTypeList> HowToMakeYourOwnCustomTypeList::listed =
    engine::Class<HowToMakeYourOwnCustomTypeList>("HowToMakeYourOwnCustomTypeList")
        .Field("CustomClassList", &HowToMakeYourOwnCustomTypeList::CustomClassList)
        .Field("CustomEnumList", &HowToMakeYourOwnCustomTypeList::CustomEnumList)
        .Field("CustomStructList", &HowToMakeYourOwnCustomTypeList::CustomStructList)
        .Operation("ShowCustomArray", &HowToMakeYourOwnCustomTypeList::ShowCustomArray);

// TableExample is a table held in the component itself, so its text goes through the ExampleTable
// rules above.
const engine::Class<HowToMakeYourOwnCustomTypeTable> HowToMakeYourOwnCustomTypeTable::listed =
    engine::Class<HowToMakeYourOwnCustomTypeTable>("HowToMakeYourOwnCustomTypeTable")
        .Field("TableExample", &HowToMakeYourOwnCustomTypeTable::TableExample)
        .Operation("AccessElementOfExampleTable", &HowToMakeYourOwnCustomTypeTable::AccessElementOfExampleTable);

// MyQuestData gets no FieldRules here, unlike ExampleContent: no component in this file holds its
// rows directly, only a reference to the table asset.
static const auto questRows = TableRows<MyQuestData>("MyQuestData")
                                  .Field("Requester", &MyQuestData::Requester)
                                  .Field("QuestTitle", &MyQuestData::QuestTitle)
                                  .Field("ExpReward", &MyQuestData::ExpReward)
                                  .Field("GoldReward", &MyQuestData::GoldReward)
                                  .Field("UIColor", &MyQuestData::UIColor)
                                  .Field("Description", &MyQuestData::Description);

// Lists the reference to the table, not the rows in it.
const engine::Class<YourDataTableReference> YourDataTableReference::listed =
    engine::Class<YourDataTableReference>("YourDataTableReference")
        .Field("DataTableFile", &YourDataTableReference::DataTableFile)
        .Operation("ShowTable", &YourDataTableReference::ShowTable);

void ArrayShowcase::ShowIntArray()
{
    // An empty array logs nothing. With 7 and 9 in it the lines are "Int array[0] : 7" and "Int
    // array[1] : 9".
    for (int i = 0; i < IntArrayExample.Length(); ++i)
        engine::Log("Int array[" + std::to_string(i) + "] : " + std::to_string(IntArrayExample[i]));
}

void HowToMakeYourOwnCustomTypeList::ShowCustomArray()
{
    // Two log lines per entry, so three entries give six and an empty list none. The values are
    // read through the reference, so they are those the component holds at this moment. The enum
    // and struct lists aren't logged.
    for (const engine::Ref<ExampleClass>& example : CustomClassList) {
        engine::Log("IntValue : " + std::to_string(example->IntValue));
        engine::Log("StringValue : " + example->StringValue);
    }
}

void HowToMakeYourOwnCustomTypeTable::AccessElementOfExampleTable()
{
    // Rows are numbered from 0 to Count() - 1. The row that is read is dropped again, so this
    // shows the way of access and leaves no output.
    for (int line = 0; line < TableExample.Count(); ++line) TableExample[line];
}

void YourDataTableReference::ShowTable()
{
    // No return stands between this call and the loop, which dereferences DataTableFile, so the
    // loop counts on RaiseNoTable not coming back.
    if (!DataTableFile) RaiseNoTable(MyQuestDataTable::className);
    // The reference is dereferenced first and the table then indexed, hence the brackets around
    // *DataTableFile. A table without rows logs nothing; otherwise the first line starts with "0
    // Requester : ".
    for (int line = 0; line < DataTableFile->Count(); ++line)
        engine::Log(std::to_string(line) + " Requester : " + (*DataTableFile)[line].Requester);
}

}  // namespace VeskoEngine::Examples
