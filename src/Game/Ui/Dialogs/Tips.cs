using System.Numerics;

namespace Velmora.Game;

/// <summary>A small panel that is brought when it is first wanted. The latest wish counts, and hiding takes it back.</summary>
sealed class Tip(string name)
{
    Node? panel;

    /// <summary>Hangs it under a node of the interface and fills it.</summary>
    /// <param name="about">What it explains. It may have gone before this has come.</param>
    public void Show(Node under, Action<Node> fill, Node? about = null)
    {
        if (panel.IsAlive()) { Put(under, fill, about); return; }
        Load.One("ui/commprefab", name, UIManager.Instance.PopupCanvas).Into(this, made =>
        {
            panel = made;
            if (made is null) return;
            if (about is null or { IsAlive: true, IsActive: true }) Put(under, fill, about); else Hide();
        });
    }

    void Put(Node under, Action<Node> fill, Node? about)
    {
        // Whoever wanted it has gone meanwhile.
        if (!under.IsAlive || under.IsDoomed) { Hide(); return; }
        panel!.SetParent(under, keepWorld: false);
        panel.LocalScale = Vector3.One;
        panel.Need<GoesWithWidget>().Widget = about.IfAlive();
        panel.Active = true;
        UIManager.Instance.LiftPopups();
        fill(panel);
    }

    /// <summary>
    /// Whoever has pressed the way back just before a tip would find it over the harbour, and that of a festival would outlast it.
    /// </summary>
    sealed class GoesWithWidget : Component
    {
        UIBasePage? page;
        public Node? Widget { get; set { field = value; page = value?.Above<UIBasePage>(); } }
        protected override void OnFrame()
        {
            if (page is { IsShow: false } || Widget is { IsAlive: true, IsActive: false }) Node.Active = false;
        }
    }

    public void Hide()
    {
        Load.DropAll(this);
        panel.IfAlive()?.Active = false;
    }

    public void End()
    {
        Load.DropAll(this);
        panel.IfAlive()?.Destroy();
        panel = null;
    }

    public Node? Panel => panel.IfAlive();
    public bool IsShown => panel is { IsAlive: true, Active: true };
}

partial class UIManager
{
    readonly Tip heroTip = new("PopupObjAttributes"), skillTip = new("ItemTipUIPage"), taskTip = new("UITipsMissionNoticeUIPage"),
        skillPanel = new("PopupSkillInfo");

    static float Above(Node tip, Node widget) => (tip.NeedBox().Height + widget.NeedBox().Height) / 2;

    /// <summary>Who a hero is, above the widget that shows it.</summary>
    public void ShowActorTips(PlayerActor actor, Node parent) => heroTip.Show(parent, tip =>
    {
        tip.LocalPosition = new(0, Above(tip, parent), 0);
        var top = tip.Find("GrpFrame/GrpTop");
        UIUtility.FillText(top, "LblFighting", KeywordsMgr.T("MSG_EQUIP_POWER").Fill(actor.CompareCombatPower));
        UIUtility.FillText(top, "LblName", $"{actor.Name}  Lv.{actor.Level}");
        UIUtility.FillText(tip, "GrpFrame/GrpBottom/ImgDescribe/LblDescribe", actor.Description);
        // Enemies have a face, too.
        Looks.Put(top?.Find<Picture>("ImaIco"), Looks.Heroes, actor.IconName);
        Looks.Frame(top?.Find<Picture>("ImgFrame"), actor);
        Looks.Stars(top?.Find("GrpStar"), actor.Star);
    });
    public void HideActorTips() => heroTip.Hide();

    /// <summary>What a skill does, above the widget that shows it.</summary>
    public void ShowSkillTips(string name, string describe, Node parent) => skillTip.Show(parent, tip =>
    {
        tip.LocalPosition = new(0, Above(tip, parent), 0);
        UIUtility.FillText(tip, "ImgFrame/LblName", name);
        UIUtility.FillText(tip, "ImgFrame/LblContent", describe);
    });
    public void HideSkillTips() => skillTip.Hide();

    Routine? leaving;

    /// <summary>Says for a moment that a task of the day is done.</summary>
    public void ShowDailyTaskTip(string taskName)
    {
        GameMgr.Player.IsShowDailyTaskTip = true;
        leaving?.Stop();
        // Also when it never comes, the next one gets its turn.
        leaving = Later(2, DelayHideDailyTaskTip);
        taskTip.Show(PopupCanvas, tip =>
        {
            tip.LocalPosition = new(-503.7f, 186.8f, 0);
            UIUtility.FillText(tip, "Tips/Information", taskName);
        });
    }
    public void DelayHideDailyTaskTip()
    {
        taskTip.Panel?.Get<Animator>()?.Trigger("ReverseAnimation");
        leaving?.Stop();
        leaving = Later(1, HideDailyTaskTip);
    }
    public void HideDailyTaskTip()
    {
        taskTip.Hide();
        if (GameMgr.Instance is { LocalPlayerInfo: { } player }) player.IsShowDailyTaskTip = false;
    }

    /// <summary>A skill of a hero by its place among the four.</summary>
    public void ShowSkillInfo(PlayerActor? actor, int skillIndex, UIBasePage? currentPage, Vector3 showPositon, Node? trans,
        bool isLocalPosition) =>
        ShowSkillInfo(UIUtility.SkillAt(actor, skillIndex), currentPage, showPositon, trans, isLocalPosition, 0.5f);

    /// <summary>Explains a skill beside the place in the world that was touched.</summary>
    /// <param name="told">What stands there as its level and its type, where the page has other words for them.</param>
    public void ShowSkillInfo(BaseSkill? skill, UIBasePage? currentPage, Vector3 showPositon, Node? trans, bool isLocalPosition,
        (string Level, string Type)? told = null) =>
        ShowSkillInfo(skill, currentPage, showPositon, trans, isLocalPosition, 0.4f, told);

    void ShowSkillInfo(BaseSkill? skill, UIBasePage? page, Vector3 place, Node? widget, bool exact, float high,
        (string Level, string Type)? told = null)
    {
        if (skill is null || page?.PageBody is not { } body) return;
        // High on the screen there is room below only.
        var offset = exact || widget is null ? 0 : (place.Y >= high ? -1 : 1) * (widget.NeedBox().Height / 2 + 60);
        skillPanel.Show(body, panel =>
        {
            if (panel.Get<Surface>() is { } surface) (surface.Override, surface.SortOrder) = (true, page.SortingOrder + 2);
            panel.NeedBox().Fill();
            var frame = panel.Find("GrpFrame");
            if (frame is null) return;
            UIUtility.FillText(frame, "GrpTop/LblName", skill.SkillName);
            UIUtility.FillText(frame, "GrpTop/Level", told?.Level ?? UIUtility.SkillLevel(skill));
            UIUtility.FillText(frame, "GrpMid/LblType/Type", told?.Type ?? skill.SkillDataInfo.skillSpeDes);
            UIUtility.FillText(frame, "GrpBottom/ImgDescribe/LblDescribe", skill.SkillDataInfo.skillDesc);
            UIUtility.FillTarget(frame.Find<Label>("GrpMid/LblTarget/Target"), skill.SkillDataInfo);
            PutBeside(frame, place, new(0, offset));
            panel.Find<Button>("BtnClose")?.Clicked.Set(OnClickCloseSkillInfo);
        });
    }

    /// <summary>Puts a frame so far from a place in the world, and always into the screen.</summary>
    internal static void PutBeside(Node frame, Vector3 place, Vector2 offset)
    {
        const int margin = 8;
        // It is as high as its text.
        Layout.Now(frame);
        frame.Position = place;
        var (half, local) = (frame.NeedBox().Size / 2, frame.LocalPosition);
        var edge = new Vector2(SCREEN_WIDTH, SCREEN_HEIGHT) / 2 - half - new Vector2(margin);
        frame.LocalPosition = new(Math.Clamp(local.X + offset.X, -edge.X, edge.X),
            Math.Clamp(local.Y + offset.Y + Math.Sign(offset.Y) * half.Y, -edge.Y, edge.Y), 0);
    }

    public void OnClickCloseSkillInfo()
    {
        skillPanel.End();
        EventMgr.Raise(EID_PAGE_FILLCONTENT, 0);
    }

    public bool CheckInputHaveOther(string str) =>
        str.Any(letter => !char.IsAsciiLetter(letter) && letter is not ('.' or >= '\u4e00' and <= '\u9fff'));
    public bool CheckInputOverLength(string str) => str.Length > CompanyRules.LongestName;
}
