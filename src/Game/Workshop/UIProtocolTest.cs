using System.Globalization;

namespace Velmora.Game;

/// <summary>
/// Sends sample calls and keeps the last answer, so that it can be read as it came. It prints whole answers, tokens of fights included.
/// </summary>
[Scripted]
[Bench(30, "Calls", "Sample calls, and what the server answers", Covers = true)]
public sealed partial class UIProtocolTest : Component
{
    JsonValue jsonLbl = new();
    string token = "";
    readonly TimeSync _time = new();

    /// <summary>The last answer to the start of a stage.</summary>
    public JsonValue responseJson { get; set; } = JsonValue.Null;
    /// <summary>What the time button converts.</summary>
    public int ServerTimeSecs { get; set; }

    public void RequestStartScene() => Ask("start_scene", [1, 10001, 101, 1], OnStartScene);
    public void RequestEndScene() => Ask("balance_scene", [1, 10001, 101, 3, 1, token.Length > 0 ? token : JsonValue.Null], OnEndScene);
    public void RequestOpenNewScene() => Ask("open_new_scene", [1, 10001], reply => Keep("Open New Scene", reply));
    public void RequestItemList() => Ask("item_list", null, OnRequestItemList);
    public void RequestShopInfo() => Ask("get_shop_status", [1], OnRequestShopInfo);
    public void RequestBuyShopGoods() => Ask("buy_shop_goods", [1, 1], OnRequestBuyShopGoods);
    public void RequestHeroList() => Ask("get_fellow_list", null, reply => Keep("OnRequestHeroList: ", reply));
    public void RequestDrawCard() => Ask("get_lottery_info", [2, 10], reply => Keep("OnRequestDrawCard: ", reply));
    public void RequestQualityUp() => Ask("grow_fellow", [9001, 2], reply => Keep("OnRequestQualityUp: ", reply));
    public void RequestStarUp() => Ask("up_fellow_star", [9001, 2], reply => Keep("OnRequestStarUp: ", reply));
    public void RequestSkillUp() => Ask("up_fellow_skill", [9001, 0, 8], reply => Keep("OnRequestSkillUp: ", reply));
    public void RequestBuildItem() => Ask("combine", [9001, 1, 1, 7002], reply => Keep("OnRequestBuildItem: ", reply));
    public void RequestEquip() => Ask("wear", JsonValue.List(), reply => Keep("OnRequestEquip: ", reply));
    public void RequestEnchant() => Ask("enchant", JsonValue.List(), reply => Keep("OnRequestEnchant: ", reply));

    static void Ask(string method, JsonValue? args, VelmoraRPCCallback answer) => Client.Instance.DesCall(method, args, answer);

    void Keep(string prefix, JsonValue reply)
    {
        Journal.Info(prefix + reply);
        jsonLbl = reply.Copy();
    }

    /// <summary>The end of the stage names the fight that this one has begun.</summary>
    public void OnStartScene(JsonValue reply)
    {
        Keep("bbbbbbbbb: ", reply);
        responseJson = reply.Copy();
        // The name of the fight stands alone or in a list.
        var begun = reply[1][0].Kind == JsonKind.List ? reply[1][0][0] : reply[1][0];
        if (begun.Kind == JsonKind.Text) token = begun.Text();
    }
    public void OnEndScene(JsonValue reply) => Keep("ccccccc: ", reply);
    public void OnRequestItemList(JsonValue reply) => Keep("UITest Response: ", reply);
    public void OnRequestShopInfo(JsonValue reply) => Keep("ShopInfo: ", reply);
    public void OnRequestBuyShopGoods(JsonValue reply) => Keep("BuyShopGoods: ", reply);

    void ToLocalTime()
    {
        if (ServerTimeSecs == 0) return;
        _time.LastTimeSeconds = ServerTimeSecs;
        Journal.Info(Short(_time.ToLocalDateTime()));
    }

    static string Short(DateTime time) => time.ToString("MM/dd HH:mm:ss", CultureInfo.InvariantCulture);
}
