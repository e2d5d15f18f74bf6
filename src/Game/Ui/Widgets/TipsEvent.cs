namespace Velmora.Game;

/// <summary>
/// Tells what an item, a skill or a hero is for as long as the widget is held down. The first of them that is set counts.
/// </summary>
[Scripted]
public sealed class TipsEvent : Component, IPressed
{
    public VirtualItem? item { get; set; }
    public BaseSkill? skill { get; set; }
    public PlayerActor? player { get; set; }
    Action? hide;

    void IPressed.Down(PointerEvent touch)
    {
        var pages = UIManager.Instance;
        if (item is not null) { UIMessage.Instance.ShowDetailInfo(item, Node); hide = UIMessage.Instance.HideDetailInfo; }
        else if (skill is not null)
        {
            pages.ShowSkillTips(skill.SkillName, skill.SkillDataInfo.skillDesc, Node);
            hide = pages.HideSkillTips;
        }
        else if (player is not null) { pages.ShowActorTips(player, Node); hide = pages.HideActorTips; }
    }
    void IPressed.Up(PointerEvent touch) => Hide();
    // Hidden under the finger, it would leave its tip behind.
    protected override void OnDisabled() => Hide();

    void Hide()
    {
        hide?.Invoke();
        hide = null;
    }
}
