using System.Collections;

namespace Velmora.Game;

// An order is made by the game server and paid where the channel has its shop. What it brings comes as a push of the server, now or at the
// next login.
partial class VipData
{
    /// <summary>The offer that was last ordered; 0 when it has come, or never will.</summary>
    int mRechargeID;

    public int RequestBuyRecharge(int buyRecharge)
    {
        if (DataTableMgr.Instance.GetVipChargeTable(buyRecharge) is not { } offer)
            { EventMgr.Raise(EID_BUY_VIP_RECHARGE, Gate.Unreadable); return RPCCallRecord.Nothing; }
        var order = new JsonValue { ["productID"] = offer.ProductId, ["productName"] = offer.ItemName, ["productDesc"] = offer.ItemDes };
        if (JsonText.TryRead(Player.SdkSession, out var session) && session is { Kind: JsonKind.Map } && session.Has("access_token"))
            order["token"] = session.Text("access_token");
        return gate.Send<OrderMade>("get_recharge_credits_orderID", [buyRecharge, Player.RealName, order.ToString()], made =>
        {
            var (number, price, seal) = (made.Number, made.Price, made.Seal);
            Log.d("order {0} for offer {1}", number, buyRecharge);
            if (number.Length == 0) return;
            mRechargeID = buyRecharge;
            if (AccountSdk.Active is { } sdk) sdk.Pay(offer, number, price, seal); else TrialShop.Ask(offer, number, price, seal);
        }, ended: code => { if (code != 0) EventMgr.Raise(EID_BUY_VIP_RECHARGE, code); });
    }

    /// <summary>The player has left the shop, and nobody says that he hasn't paid.</summary>
    static bool MayBePaid => AccountSdk.Active is { Status: not (SdkStatus.PaymentFailed or SdkStatus.PaymentCancelled) };

    /// <summary>Money has arrived. What has been bought once costs more the next time.</summary>
    void OnRecharged(int code)
    {
        if (code == 0 && Player.VipChargeInfo.GetSortedDoubleChargeTables().Exists(offer => offer.id == mRechargeID)
            && !Player.VIPPayList.Contains(mRechargeID)) Player.VIPPayList.Add(mRechargeID);
        mRechargeID = 0;
    }
}

/// <summary>The shop of a harbour that no publisher keeps. It takes no money, and its receipts are as good as any.</summary>
static class TrialShop
{
    static UIManager Pages => UIManager.Instance;

    public static void Ask(VipChargeTable offer, string number, int price, string seal) =>
        Pages.MessageDialog(KeywordsMgr.T("SHOP_TRIAL").Fill(offer.ItemName, KeywordsMgr.T("PRICE_PREFIX") + price),
        KeywordsMgr.T("SHOP_PAY"), KeywordsMgr.T("BTN_CANCEL"), button =>
            { if (button == UIDialogPage.BUTTON_OK) World.Current.Run(Pay(number, price, seal)); else Ended(); }, true);

    /// <summary>Pages that wait for the payment needn't any more.</summary>
    static void Ended() => EventMgr.Raise(EID_SDK_RECHARGE_SUCCESS, "");

    static IEnumerator Pay(string number, int price, string seal)
    {
        var player = GameMgr.Player;
        var shop = LoginParams.Endpoint(1).Replace("openid/openid_login", "shop/pay");
        // Until what he has paid for is there, nothing else can be pressed: he would order it once more.
        var wait = Pages.PopupAnimLoadingImmediate();
        var request = new WebText($"{shop}?order={number}&player={player.ID}&price={price}&seal={seal}");
        yield return request.Wait();
        if (request.Json.Text("receipt", "") is { Length: > 0 } receipt)
            if (OperatingSystem.IsMacOS()) player.RequestExchargeAppStore("harbour", receipt); else player.RequestExchargeAndroid(receipt);
        else
        {
            Ended();
            Pages.OpenOverlapPage(PAGE_ID_DIALOG_ERROR, new()
            {
                ["title"] = KeywordsMgr.T("SHOP_SILENT"), ["message"] = KeywordsMgr.T("MSG_VIP_RECHARGE_FAIL10003"),
                ["commit"] = KeywordsMgr.T("BTN_OK"),
            });
        }
        Pages.CleanAnimLoading(wait);
    }
}
