#include "account/operator/ExchangeRata_API.h"

#include "content/Settings.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/net/BackendClient.h"
#include "engine/net/Http.h"
#include "engine/services/Device.h"
#include "engine/storage/SaveFile.h"
#include "engine/text/Json.h"
#include "engine/text/Times.h"
#include "engine/ui/Text.h"

namespace MyGame {

const engine::Class<ExchangeRata_API> ExchangeRata_API::listed =
    engine::Class<ExchangeRata_API>("ExchangeRata_API")
        .Field("tx_time", &ExchangeRata_API::tx_time)
        .Field("tx_btnName", &ExchangeRata_API::tx_btnName)
        .Operation("RefreshRate", &ExchangeRata_API::RefreshRate);

constexpr const char* lastSuccess = "ExchangeRataSaveTime";

void ExchangeRata_API::OnStarted()
{
    if (service.empty()) service = Settings::Text("exchangeRateService");
    if (key.empty()) key = Settings::Text("exchangeRateKey");
    if (engine::SaveFile::Exists(lastSuccess)) tx_time->text = engine::SaveFile::Load<std::string>(lastSuccess);
}

void ExchangeRata_API::RefreshRate()
{
    tx_btnName->text = "正在更新...";  // updating
    Import();
}

bool ExchangeRata_API::Import()
{
    const auto rates = engine::HttpRequest::GetNow(service + "/v6/" + key + "/latest/HKD");
    if (rates.HasFailed()) return false;
    engine::Log("获取URL：" + rates.Body());  // what the service answered
    LoadServer_upDataToSerVer(rates.Body());
    return true;
}

void ExchangeRata_API::LoadServer_upDataToSerVer(const std::string& json)
{
    const auto onLogin = [me = engine::Ref(*this), json](const engine::LoginResult&) {
        if (me) me->UpData(json);
    };
    engine::BackendClient::LoginWithCustomId(engine::Device::Info().uniqueId, true, onLogin,
                                             [](const engine::BackendError&) { engine::Log("登陆失败"); });  // no login
}

void ExchangeRata_API::UpData(const std::string& json)
{
    const auto onAnswer = [me = engine::Ref(*this)](const engine::Json& answer) {
        if (answer != true) return engine::Log("汇率上传失败");  // not stored
        engine::SaveFile::Save(lastSuccess, engine::PrintTime(engine::LocalNow()));
        engine::Log("汇率上传成功！");  // the rates are stored
        if (!me) return;
        me->tx_btnName->text = "更新完成";  // done
        me->tx_btnName->colour = {0, 1, 0, 1};
    };
    // The log says: the rates could not be uploaded.
    engine::BackendClient::RunCloudFunction({"SetExchangeRate", {{"rc_new", json}}, true}, onAnswer,
                                            [](const engine::BackendError&) { engine::Log("汇率上传失败"); });
}

}  // namespace MyGame
