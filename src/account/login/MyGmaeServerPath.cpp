#include "account/login/MyGmaeServerPath.h"

#include "content/BundleManager.h"
#include "content/Settings.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/services/Device.h"
#include "engine/storage/SaveFile.h"

namespace MyGame {

using namespace engine;

std::string MyGmaeServerPath::countyCode;
std::string MyGmaeServerPath::svrUrl;
std::string MyGmaeServerPath::svrUrlBeifen;

const Class<MyGmaeServerPath> MyGmaeServerPath::listed = Class<MyGmaeServerPath>("MyGmaeServerPath")
                                                             .Static("countyCode", &MyGmaeServerPath::countyCode)
                                                             .Static("svrUrl", &MyGmaeServerPath::svrUrl)
                                                             .Static("svrUrlBeifen", &MyGmaeServerPath::svrUrlBeifen);

void MyGmaeServerPath::OnCreated()
{
    countyCode = GetCountry();
    Log("设备登陆国家" + countyCode);  // the device's country
    GetUrl_ShangXian();
}

// What the backend knows of the account counts more than where the device is.
std::string MyGmaeServerPath::GetCountry()
{
    const auto known = SaveFile::Load<std::string>("serverCountryCode");
    return known.empty() ? Device::Info().region : known;
}

void MyGmaeServerPath::GetUrl_ShangXian()
{
    struct Servers {
        const char *first, *second;
    };
    const bool b_china = SaveFile::Load<int>("pickWestGateX") == 1;
    const bool b_asia = B_DongNanYaCounty(countyCode) || B_AsiaCounty(countyCode);
    const Servers servers = b_china                   ? Servers{"serverChina", "serverChina"}
                            : b_asia                  ? Servers{"serverSouthEastAsia", "serverSouthEastAsiaFast"}
                            : B_EURCounty(countyCode) ? Servers{"serverEurope", "serverAmericaFast"}
                                                      : Servers{"serverAmericaFast", "serverSouthEastAsiaFast"};
    svrUrl = Settings::Text(servers.first);
    svrUrlBeifen = Settings::Text(servers.second);
}

std::string MyGmaeServerPath::OtherThan(const std::string& address)
{
    return address == svrUrl ? svrUrlBeifen : svrUrl;
}

std::string MyGmaeServerPath::MarkOf(const std::string& address)
{
    return address.substr(std::min(std::size("https://") - 1, address.size()), 6);
}

std::string MyGmaeServerPath::StoreURL()
{
    const ApplicationInfo& game = Device::Application();
    return "market://details?id=" + (BundleManager::me->b_isGooglePlatform ? game.packageId : game.name);
}

// ---- regions

static bool IsIn(std::string_view codes, std::string_view code)
{
    return code.size() == 2 && codes.find(code) != codes.npos;
}

bool MyGmaeServerPath::B_DongNanYaCounty(std::string_view iso3166Code)
{
    return IsIn("SG ID TH VN PH MY", iso3166Code);
}

bool MyGmaeServerPath::B_AsiaCounty(std::string_view iso3166Code)
{
    return IsIn(
        "AF AM AZ BH BD BT BN KH CX CC IO GE HK IN IR IL JP JO KZ KW KG LA LB MO MY MV MN MM NP KP OM PK PS QA SA KR "
        "LK SY TW TJ TR TM AE UZ YE",
        iso3166Code);
}

bool MyGmaeServerPath::B_EURCounty(std::string_view iso3166Code)
{
    return IsIn("AT BE BG HR CY CZ DK EE FI FR DE GR HU IE IT LV LT LU MT NL PL PT RO SK SI ES SE GB RU", iso3166Code);
}

}  // namespace MyGame
