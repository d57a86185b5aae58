/*
 * Lists the example components, their fields and their operations by name, lists the example row
 * type for tables, and defines the three operations. The lists are static objects, made during
 * static initialisation. CollectionFields.h has to be included before them, because the rules for
 * array, list and dictionary fields are template specialisations that must be visible where a
 * Field call uses them. Only the operations touch the data: they walk an array, a list and a table
 * from the first entry to the last.
 */
#include "data/Examples.h"

#include "data/CollectionFields.h"
#include "data/TableRows.h"
#include "engine/core/Log.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/Picture.h"

namespace MyGame {

// This is a component, so it is listed with engine::Class; the row type below is a plain struct
// and goes through TableRows instead.
static const auto exampleClass = engine::Class<ExampleClass>("ExampleClass")
                                     .Field("IntValue", &ExampleClass::IntValue)
                                     .Field("StringValue", &ExampleClass::StringValue);

// Shows one column for each kind of cell: whole number, fraction, text, vectors of two to four
// parts, an enum value and a reference to an object.
static const auto exampleRows = TableRows<ExampleContent>("ExampleContent")
                                    .Field("IntExample", &ExampleContent::IntExample)
                                    .Field("FloatExample", &ExampleContent::FloatExample)
                                    .Field("StringExample", &ExampleContent::StringExample)
                                    .Field("Vector2Example", &ExampleContent::Vector2Example)
                                    .Field("Vector3Example", &ExampleContent::Vector3Example)
                                    .Field("Vector4Example", &ExampleContent::Vector4Example)
                                    .Field("EnumExample", &ExampleContent::EnumExample)
                                    .Field("ObjectRefExample", &ExampleContent::ObjectRefExample);

// Every array here is an ArrayWrapper, or an alias from Collections.h used like one. For the text
// "3, 5, 8" IntArrayExample gets three elements, with 3 at index 0. The names are matched as text,
// so data must spell Vecctor3ArrayExample just as it stands here. Operation puts a method on the
// list beside the fields.
static const auto arrays = engine::Class<ArrayShowcase>("ArrayShowcase")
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

// A dictionary's text holds all keys first and then all values: "1, 2; 10, 20" gives
// IntIntDictionaryExample the pairs 1 to 10 and 2 to 20, and printing it with the key "2" gives
// 20. An unknown key prints "none".
static const auto dictionaries =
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

// Both fields are SerializableLists, so ListRules handles them by way of their inner vectors; the
// element types need field rules of their own, as a vector's rules depend on them.
static const auto customList = engine::Class<HowToMakeYourOwnCustomTypeList>("HowToMakeYourOwnCustomTypeList")
                                   .Field("CustomClassList", &HowToMakeYourOwnCustomTypeList::CustomClassList)
                                   .Field("CustomEnumList", &HowToMakeYourOwnCustomTypeList::CustomEnumList)
                                   .Operation("ShowCustomArray", &HowToMakeYourOwnCustomTypeList::ShowCustomArray);

// Unlike the collections above, the field's text doesn't hold the rows: it names the asset that
// brings them, and the field keeps a reference to that asset.
static const auto customTable =
    engine::Class<HowToMakeYourOwnCustomTypeTable>("HowToMakeYourOwnCustomTypeTable")
        .Field("TableExample", &HowToMakeYourOwnCustomTypeTable::TableExample)
        .Operation("AccessElementOfExampleTable", &HowToMakeYourOwnCustomTypeTable::AccessElementOfExampleTable);

void ArrayShowcase::ShowIntArray()
{
    // For the elements 3 and 5 the log gets "Int array[0] : 3" and "Int array[1] : 5". An empty
    // array writes nothing.
    for (int i = 0; i < IntArrayExample.Length(); ++i)
        engine::Log("Int array[" + std::to_string(i) + "] : " + std::to_string(IntArrayExample[i]));
}

void HowToMakeYourOwnCustomTypeList::ShowCustomArray()
{
    // Expects each entry to refer to an existing component, since both lines below read through
    // the reference. CustomEnumList is not shown.
    for (const engine::Ref<ExampleClass>& example : CustomClassList) {
        engine::Log("IntValue : " + std::to_string(example->IntValue));
        engine::Log("StringValue : " + example->StringValue);
    }
}

void HowToMakeYourOwnCustomTypeTable::AccessElementOfExampleTable()
{
    // Count() raises an error when no table is loaded, while a loaded table without rows just ends
    // the loop. As the line stays below Count(), the fallback to row 1 is not reached. Indexing
    // gives a reference, so no row is copied.
    for (int line = 0; line < TableExample.Count(); ++line) TableExample[line];
}

}  // namespace MyGame
