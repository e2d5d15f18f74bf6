namespace Velmora.Game;

/// <summary>A chapter is won: what it was, and which one follows.</summary>
[Page(Id, "ui/dungeon:ChapterDoneUIPage", Enter.Grow, Leave.Fade, FillsOnce = true, TellsOnce = true)]
public sealed class UIChapterDonePage : UIBasePage
{
    [Opened("scene")] readonly int scene;
    [Opened("type")] readonly int openedType = 1;

    /// <summary>Beside the numbers of the system, as pages of the scripts have theirs.</summary>
    public const int Id = 5010;

    // The last chapter of each kind that was celebrated.
    static readonly Stored<int> fair = new("chapter_done_1_{id}", 0), storm = new("chapter_done_2_{id}", 0);
    static Stored<int> Last(int type) => type == SceneData.SCENE_TYPE_COMMON ? fair : storm;
    /// <summary>Whoever has gone on already, perhaps on another device, needn't be told.</summary>
    internal static bool IsNew(SceneItem chapter) => Last(chapter.Type).Value < chapter.Id
        && GameMgr.Player.SceneMgr.GetSceneItem(chapter.Type, chapter.Id + 1) is not { Star: > 0 };

    /// <summary>Leads to the next chapter.</summary>
    internal Action? GoOn { private get; set; }

    protected override void FillContent()
    {
        base.FillContent();
        var (id, type) = (scene, openedType);
        if (Player.SceneMgr.GetSceneItem(type, id) is not { } done) { Close(); return; }
        Last(type).Value = id;
        FillText(Template, "Done/LblNumber/Text",
            KeywordsMgr.T(type == SceneData.SCENE_TYPE_COMMON ? "CHAPTER_DONE" : "CHAPTER_DONE_STORM").Fill(id % 100));
        FillText(Template, "Done/LblName", done.Name);
        FillText(Template, "Done/LblStars", $"{done.Star} / {done.StarMax}");
        FillText(Template, "Done/LblHint", done.Chest.Exists(box => box.State == BoxData.BoxCanOpen) ? KeywordsMgr.T("CHAPTER_CHESTS")
            : done.Star < done.StarMax ? KeywordsMgr.T("CHAPTER_STARS") : "");
        ShowNext(DataTableMgr.Instance.GetSceneSettingTable(id + 1));
        Show();
    }

    void ShowNext(SceneSettingTable? next)
    {
        Template.Find("Next")!.Active = next is not null;
        Template.Find("LblEnd")!.Active = next is null;
        if (next is null) return;
        var way = UnLockData.Instance.GetUnLockItemBySceneID(next.id);
        var ready = way?.CheckEnterCondition() == true;
        Looks.Put(Template.Find<Picture>("Next/ImgMap"), "res/chaptermap", next.AssetPath ?? "", null);
        FillText(Template, "Next/LblNumber", KeywordsMgr.T("CHAPTER_NEXT").Fill(next.id % 100));
        FillText(Template, "Next/LblName", next.Name);
        FillText(Template, "Next/LblText", next.Description);
        FillText(Template, "Next/LblOpens", ready ? ""
            : Player.Level < next.LowLevel ? KeywordsMgr.T("CITY_NEXT_LEVEL").Fill(next.id % 100, next.LowLevel)
            : way?.EnterCondition.FirstOrDefault(need => !UnLockItem.CheckCondition(need)) is { } need ? UnLockItem.GetDes(need) : "");
        Template.Find("Next/BtnGo")!.Active = ready;
    }

    /// <summary>Any touch goes on to the next chapter, from where a dot leads back to chests. On the old map "Fight" would repeat a stage.</summary>
    [Click("BtnClose")]
    void OnClickAnywhere()
    {
        if (Template.Find("Next/BtnGo")!.IsActive) OnClickGo(); else Close();
    }

    [Click("Next/BtnGo")]
    void OnClickGo()
    {
        Close();
        GoOn?.Invoke();
    }
}
