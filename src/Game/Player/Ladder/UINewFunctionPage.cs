namespace Velmora.Game;

/// <summary>Something new can be done from now on: the doors that have opened, and who stands at them.</summary>
[Page(PAGE_ID_NEW_FUNCTION, "ui/pages:NewFunctionUIPage", Enter.Grow, Leave.AtOnce, IsNotify = true, FillsOnce = true, TellsOnce = true)]
public sealed class UINewFunctionPage : UIBasePage
{
    const float widest = 430, gap = 24;

    [Widget("ImgBackground/GridContent")] readonly Node GridContent = null!;

    protected override void FillContent()
    {
        base.FillContent();
        Template.Find<Picture>("Town")?.Sprite = Sprites.Find(WickLight.Burns ? "dawn" : "wick_out");
        var news = Ladder.News();
        Ladder.Tell(news);
        // The fewer there are, the more room each has for its words.
        var width = Math.Min(widest, (GridContent.NeedBox().Width + gap) / Math.Max(news.Length, 1) - gap);
        foreach (var (place, door) in GridContent.Children.Index())
        {
            door.Active = place < news.Length;
            if (!door.Active) continue;
            door.NeedBox().Width = width;
            var function = news[place];
            function.FillIcon(door.Find<Picture>("Hole/ImgIcon")!);
            FillText(door, "Words/LblName", function.Name);
            FillText(door, "Words/LblContent", function.Tip);
            var keeper = door.Find("Keeper")!;
            var line = KeywordsMgr.T($"DOOR_{function.ID}");
            keeper.Active = line != $"DOOR_{function.ID}";
            FillText(keeper, "LblLine", line);
            var head = keeper.Find<Picture>("ImgHead")!;
            if (function.TextImgName.Length > 0) function.FillTextImg(head); else Looks.Put(head, "symbols", "chat");
        }
        Show();
    }

    [Click("BtnClose")]
    void OnClickClose()
    {
        Close();
        Ladder.Follow();
    }
}
