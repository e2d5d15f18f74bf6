namespace Velmora.Game;

/// <summary>Something that has been raised: as it was, beside as it is. A touch goes on as soon as that can be read.</summary>
abstract class RaisedPanel(UIBasePage page, float readable) : UIBasePanel(page)
{
    [Widget("Touch")] readonly Button touch = null!;
    [Widget("ImgFrame")] protected readonly Node frame = null!;

    protected override void Fill()
    {
        Body!.Get<Surface>()?.SortOrder = Page.SortingOrder + 3;
        touch.Node.Need<Group>().Rest(readable);
    }

    protected void FillGain(string row, string name, string before, string gain, string now)
    {
        var line = frame.Find("GrpAttribute/" + row);
        Page.FillText(line, "Left/LblName", name);
        Page.FillText(line, "Left/LblValue", before);
        Page.FillText(line, "Left/LblAdd", gain);
        Page.FillText(line, "Right/LblValue", now);
    }

    [Click("Touch")] protected virtual void OnClickClose() => Hide();
}
