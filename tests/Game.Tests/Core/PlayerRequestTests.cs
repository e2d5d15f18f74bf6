using Velmora.Game;
using Xunit;
using static Velmora.Game.GameEventIDs;

namespace Velmora.Tests;

public sealed class PlayerRequestTests : TestServer
{
    [Fact]
    public void RequestsOfThePlayerGoOutOneByOne()
    {
        var heard = new List<int>();
        Listening.Listen(this, EID_SEND_GIFT_CODE, e => heard.Add(e.Code));
        Server.Methods["gift_code_use"] = (_, code) => [code.Text() == "gulls" ? 0 : 5];
        Server.Methods["stamina_status"] = (_, _) => [0, [[0, 3, 0], 1, 2]];
        Server.Methods["change_nickname"] = (_, _) => [0, 70];
        Server.Methods["change_head_id"] = (_, args) => [0, args.Int(0) == 104 ? 0 : 1];
        Login();
        Player.RequestSendGiftCode("gulls");
        Player.RequestChangeNickName("Nobody");
        Player.RequestStaminaStatus();
        Until(() => heard.Count == 1 && Player.IsStaminaStatusGot);
        Assert.Equal([0], heard);
        Assert.Equal((3, 1, 2, 0), (Player.StaminaBuyCnt, Player.GoldBuyCnt, Player.EnergyBuyCnt, Player.ChangeNameNum));
        Player.RequestChangeNickName("Mira");
        Until(() => Player.NickName == "Mira");
        Assert.Equal((70, 1), (Player.Credit, Player.ChangeNameNum));
        Player.RequestChangeHeadId(104);
        Until(() => Player.PortraitIconID == 104);
        Player.RequestChangeHeadId(103);
        // Goes out as soon as the server has refused that portrait.
        Until(() => { Player.RequestSendGiftCode("herons"); return heard.Count > 1; });
        Assert.Equal((104, 5), (Player.PortraitIconID, heard[1]));
    }
}
