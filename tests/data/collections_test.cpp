/*
 * Tests the collection types in memory and as component fields read from a scene. The small cases
 * build a collection and probe its edges, often by expecting engine::Error. The scene case goes
 * the long way: text becomes objects, the objects are copied, and the copy is read and made to
 * log. The world is global, so that case resets it before and after.
 */
#include <doctest/doctest.h>

#include "data/TypeColors.h"
#include "data/library/Examples.h"
#include "engine/assets/SceneReader.h"
#include "engine/assets/TableFile.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"

using namespace VeskoEngine;
using namespace VeskoEngine::Examples;

namespace {

using Pairs = std::vector<std::pair<std::string, int>>;

StringIntDictionary DictionaryOf(const Pairs& pairs)
{
    StringIntDictionary dictionary;
    for (const auto& pair : pairs) dictionary.Add(pair);
    return dictionary;
}

Pairs PairsOf(StringIntDictionary& dictionary)
{
    Pairs pairs;
    for (auto each = dictionary.GetEnumerator(); each.MoveNext();) pairs.push_back(each.Current());
    return pairs;
}

}  // namespace

TEST_CASE("a dictionary keeps equal keys apart by their index")
{
    // Lookup goes by key alone and takes the first hit: {"a", 2} sits at index 2, yet IndexOf
    // gives 0, and {"b", 1} counts as contained although b holds 2.
    StringIntDictionary dictionary = DictionaryOf({{"a", 1}, {"b", 2}, {"a", 2}});
    CHECK(dictionary.Add({"c", 2}) == 3);
    CHECK(dictionary.IndexOf({"a", 2}) == 0);
    CHECK(dictionary.Contains({"b", 1}));

    // Removal also compares the value at that first hit. Index 0 holds 1, not 2, so nothing goes
    // and the count stays 4; {"c", 2} matches in both parts.
    dictionary.Remove({"a", 2});
    CHECK(dictionary.Count() == 4);
    dictionary.Remove({"c", 2});
    CHECK(PairsOf(dictionary) == Pairs{{"a", 1}, {"b", 2}, {"a", 2}});

    // Three pairs from slot 2 would need five slots and there are four. From slot 1 they fill
    // slots 1 to 3 and leave slot 0 at its default.
    Pairs copy(4);
    CHECK_THROWS_AS(dictionary.CopyTo(copy, 2), engine::Error);
    dictionary.CopyTo(copy, 1);
    CHECK(copy == Pairs{{"", 0}, {"a", 1}, {"b", 2}, {"a", 2}});

    // Keys() hands out the real key list, so a key can be added without a value. Count follows the
    // keys, while index 3, lacking a value, raises an error.
    dictionary.Keys().push_back("alone");
    CHECK_THROWS_AS(dictionary[3], engine::Error);
    CHECK_THROWS_AS(dictionary.RemoveAt(3), engine::Error);
    CHECK(dictionary.Count() == 4);
}

TEST_CASE("an enumerator begins before the first pair, stays on the last and sees what is added")
{
    StringIntDictionary dictionary;
    auto pairs = dictionary.GetEnumerator();
    CHECK_FALSE(pairs.MoveNext());
    CHECK_THROWS_AS(pairs.Current(), engine::Error);

    // The failed MoveNext on the empty dictionary did not use the enumerator up: a pair added
    // later is still reached.
    dictionary.Add({"a", 1});
    CHECK(pairs.MoveNext());
    CHECK_FALSE(pairs.MoveNext());
    CHECK(pairs.Current().second == 1);
    pairs.Reset();
    CHECK_THROWS_AS(pairs.Current(), engine::Error);

    pairs.Dispose();
    pairs.Dispose();
    CHECK_THROWS_AS(pairs.MoveNext(), engine::Error);
    CHECK_FALSE((dictionary.IsReadOnly() || dictionary.IsFixedSize() || dictionary.IsSynchronized()));
    CHECK(dictionary.SyncRoot() == &dictionary.Keys());
}

TEST_CASE("an index outside a collection raises an error and changes nothing")
{
    IntStack stack;
    for (const int entry : {5, 6, 5}) stack.Add(entry);
    CHECK(*stack.begin() == 5);
    CHECK_THROWS_AS(stack[3], engine::Error);
    CHECK_THROWS_AS(stack.Insert(4, 1), engine::Error);
    CHECK_THROWS_AS(stack.RemoveAt(-1), engine::Error);
    // Takes out the first 5 and leaves {6, 5}. Insert then accepts an index equal to the count,
    // here 2, and appends.
    CHECK(stack.Remove(5));
    CHECK_FALSE(stack.Remove(7));
    stack.Insert(2, 9);
    std::vector<int> all(3);
    stack.CopyTo(all, 0);
    CHECK(all == std::vector{6, 5, 9});
    CHECK_THROWS_AS(IntArray()[0], engine::Error);
}

TEST_CASE("scenes fill collections, and copies hold their own")
{
    engine::World::Reset();
    std::vector<engine::Mistake> mistakes;
    engine::BuildScene(R"(<scene><object name="all">
        <ArrayShowcase IntArrayExample="3, -4" BoolArrayExample="true, false" EnumArrayExample="Example2"
            QuaternionArrayExample="0 0 0 1" SceneObjectArrayExample="one"/>
        <DictionaryShowcase StringIntDictionaryExample="wood, iron, gold; 7" IntStringDictionaryExample="1; a, b, c"/>
        <HowToMakeYourOwnCustomTypeList CustomClassList="one" CustomStructList="1|0.5|a, 2||||||Example1|one"/>
        <HowToMakeYourOwnCustomTypeTable TableExample="1, 2"/>
        <ListShowcase Vecctor3ListExample="1 2 3"/>
        <QueueShowcase EnumQueueExample="Example1, Example0"/>
        <StackShowcase StringStackExample="first, last"/>
        <DecorativeAttributeShowcase ImCannotBeNegativeValue="-2"/>
        <object name="one"><ExampleClass IntValue="8" StringValue="eight"/></object>
    </object></scene>)");
    // The child named one is copied too, and references inside the copy must lead to that new
    // child. The Parent() checks below fail if they still lead to the original.
    engine::Object& copy = engine::World::Find("all")->Copy();
    const auto arrays = copy.Get<ArrayShowcase>();
    const auto dictionaries = copy.Get<DictionaryShowcase>();
    // The keys decide the length: iron and gold get 0 for their missing values, and in the next
    // line the surplus b and c are dropped.
    CHECK(PairsOf(dictionaries->StringIntDictionaryExample) == Pairs{{"wood", 7}, {"iron", 0}, {"gold", 0}});
    CHECK(dictionaries->IntStringDictionaryExample.Values() == std::vector<std::string>{"a"});
    CHECK(arrays->EnumArrayExample[0] == EExampleEnum::Example2);
    CHECK(arrays->QuaternionArrayExample[0] == engine::noTurn);
    CHECK(arrays->SceneObjectArrayExample[0]->Parent() == copy);
    CHECK(copy.Get<ListShowcase>()->Vecctor3ListExample[0].z == 3);
    CHECK(copy.Get<QueueShowcase>()->EnumQueueExample[0] == EExampleEnum::Example1);
    CHECK(*copy.Get<StackShowcase>()->StringStackExample.begin() == "first");
    CHECK(copy.Get<DecorativeAttributeShowcase>()->ImCannotBeNegativeValue == -2);
    const ExampleStructList& structs = copy.Get<HowToMakeYourOwnCustomTypeList>()->CustomStructList;
    CHECK(structs[0].StringExample == "a");
    CHECK(structs[1].ObjectRefExample->Parent() == copy);

    const auto quests = &copy.Add<YourDataTableReference>();
    quests->DataTableFile = std::make_shared<MyQuestDataObject>();
    quests->DataTableFile->Table.Rows = {{.Requester = "Smith"}};
    auto& table = *copy.Get<HowToMakeYourOwnCustomTypeTable>();
    CHECK(table.TableExample[1].IntExample == 2);

    std::vector<std::string> log;
    // The listener writes to log by reference, so it must be stopped before log goes out of scope.
    // The comparison covers the number and order of the lines, so the calls must keep their order.
    const int listener = engine::ListenToLog([&](engine::LogKind, const std::string& line) { log.push_back(line); });
    arrays->ShowIntArray();
    copy.Get<HowToMakeYourOwnCustomTypeList>()->ShowCustomArray();
    table.AccessElementOfExampleTable();
    quests->ShowTable();
    engine::StopListeningToLog(listener);
    CHECK(log == std::vector<std::string>{"Int array[0] : 3", "Int array[1] : -4", "IntValue : 8",
                                          "StringValue : eight", "0 Requester : Smith"});
    engine::World::Reset();
}

TEST_CASE("type colours are reset to the usual seven and stored as a table")
{
    TypeColorPreset preset;
    preset.TypeColorList.resize(2);
    preset.Reset();
    CHECK(preset.TypeColorList.size() == 7);
    CHECK(preset.TypeColorList[4].TypeName == "Int32");
    CHECK(preset.TypeColorList[4].TypeColor == VeskoColorPreset::PastelBlue);

    const auto* type = engine::FindTableClass("TypeColorPreset");
    REQUIRE(type);
    // The first row names the columns, the second is data. The cast below gives null unless
    // reading brings back the same table class.
    const auto stored = engine::PackTable(*type, {{"TypeName", "TypeColor"}, {{"Int32", "#80A2FFC8"}}});
    const auto read = std::dynamic_pointer_cast<TypeColorPreset>(engine::ReadTable(stored));
    REQUIRE(read);
    CHECK(read->TypeColorList.at(0).TypeColor == VeskoColorPreset::PastelBlue);
}
