using System.Collections;
using Velmora.Engine;
using Velmora.Game;
using Velmora.Tables;
using Xunit;

namespace Velmora.Tests;

public sealed class MailTests : Playing
{
    const string page = "MailUIPage/AnimeMidRect/", letter = page + "GrpContent/";

    [Fact]
    public void SomebodyNewWhoComesTwiceIsKnownTheSecondTime()
    {
        const int vant = 9030;
        BeginAs("Idony");
        WhileAway(kept => kept["mails"][0][4] = JsonValue.List(JsonValue.List(5, vant, 1), JsonValue.List(5, vant, 1)));
        Play(Hand.Tap("GrpEvent/BtnMail"), Hand.Tap(letter + "BtnGet"));
        Play(Hand.Tap("GetHeroUIPage/HeroPanel"), Hand.See("GetHeroToPeace/ImgBlackBg"));
        Assert.Empty(Failures);
    }

    [Fact]
    public void WhatDoesntFitIntoTheBagIsToldOnce()
    {
        const int equipment = 7, coat = 7010;
        BeginAs("Idony");
        WhileAway(kept =>
        {
            var gulls = kept["mails"][0].Copy();
            (gulls[0], kept["letters"]) = (2, 2);
            kept["mails"][0][4] = JsonValue.List(JsonValue.List(equipment, coat, 1));
            kept["mails"].Add(gulls);
            foreach (var number in Enumerable.Range(10_000, BagRules.MostEquipment))
                kept["equipment"].Add(JsonValue.List(number, coat, 0, 1, 0, 0, 0, 0, 0, 0, JsonValue.List()));
        });
        static int Warnings() => Toasted(KeywordsMgr.T("MSG_INVENTORY_OVERFLOW"));
        IEnumerator Take(int mail) => Hand.Tap($"{page}MaskMail/List/item{Player.Mail.MAilList.FindIndex(one => one.ID == mail)}");

        Play(Hand.Tap("GrpEvent/BtnMail"), Hand.See(letter + "BtnGet"));
        Play(Take(1), Hand.Tap(letter + "BtnGet"), Until(() => Warnings() > 0));
        // A later gift has nothing to do with it.
        Play(Take(2), Hand.Tap(letter + "BtnGet"), Hand.Tap("PopupGet"), Until(() => UIManager.Instance.CurrentPage is UIMailPage));
        for (var i = 0; i < 10; i++) Frame();
        Assert.Equal(1, Warnings());

        // What didn't fit lies on the quay.
        UIManager.Instance.CloseAllOpenedPages();
        Play(Hand.Tap("GrpBuilding/BtnQuay"), Hand.See("TempBagPage/ImgFrame/Mask/List/Item0"));
        Assert.Empty(Failures);
    }

    [Fact]
    public void LettersAreReadEmptiedAndThrownAway()
    {
        BeginAs("Idony");
        // Two more come, without gifts.
        WhileAway(kept =>
        {
            foreach (var number in new[] { 2, 3 })
            {
                var more = kept["mails"][0].Copy();
                (more[0], more[3], more[4]) = (number, number, JsonValue.List());
                kept["mails"].Add(more);
            }
            kept["letters"] = 3;
        });
        Assert.True(RedPointMgr.Lit(ERedPointIDs.ERD_EMAIL_TOP));
        Play(Hand.Tap("GrpEvent/BtnMail"), Hand.See(letter + "LblName"));
        Assert.Equal(3, Player.Mail.MAilList.Count);

        // One that the server no longer has is marked as read once, and refused once.
        const int gone = 999;
        var refusals = 0;
        Listening.Listen(this, GameEventIDs.EID_CHECK_MAIL, e => refusals += e.Code == 0 ? 0 : 1);
        Player.Mail.AddMail(new(new MailLetter { Id = gone, Type = 1, Number = 2, Expiry = (long)TimeSync.ServerTimeSeconds + 86_400 }));
        EventMgr.Raise(GameEventIDs.EID_ON_GET_MAIL_LIST, 0);
        Play(Hand.Tap(page + "MaskMail/List/item3"), Until(() => refusals > 0));
        for (var i = 0; i < 100; i++) Frame();
        Assert.Equal(1, refusals);
        Player.Mail.DeleteMail(gone);
        EventMgr.Raise(GameEventIDs.EID_ON_GET_MAIL_LIST, 0);

        // The one with gifts has to be emptied first.
        var gifts = Player.Mail.MAilList.Single(mail => mail.HasAttachment);
        Play(Hand.Tap($"{page}MaskMail/List/item{Player.Mail.MAilList.IndexOf(gifts)}"), Until(() => gifts.State == MailItem.Checked));
        Assert.Equal(-1, Player.Mail.RequestDeleteMail(gifts.ID));
        var gold = Player.Gold;
        Play(Hand.Tap(letter + "BtnGet"), Until(() => gifts.HasRead),
            Until(() => UIManager.Instance.CurrentPage is UIPopupGetPage { IsShow: true }));
        Assert.Equal((gold + 3000, 1), (Player.Gold, Player.Inventory.GetItemQuantity(412)));
        UIManager.Instance.CloseOpenPage(UIPageIDs.PAGE_ID_POPUPGET);

        Play(Hand.Tap(letter + "BtnDelete"), Until(() => Player.Mail.MAilList.Count == 2));
        // The newest has been open from the beginning. Now its neighbour opens by itself, not the newest again.
        Play(Until(() => Player.Mail.MAilList[1].HasRead), Hand.Tap(page + "GrpBottom/BtnAllDelete"), Hand.See(page + "LblNothing"));
        Assert.False(RedPointMgr.Lit(ERedPointIDs.ERD_EMAIL_TOP));
        Assert.Empty(Failures);
    }
}
