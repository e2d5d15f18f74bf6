using System.Numerics;

namespace Velmora.Game;

/// <summary>The cannons have settled nothing: who fights whom on deck? Heroes are pulled to their opponents.</summary>
[Page(PAGE_ID_SEA_BATTLE_START_COMBAT, "ui/seabattle:ShipWarUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UISeaBattleStartCombatPage : UIBasePage
{
    const int places = 5;

    [Widget("ImgFrame/GrpMid/GrpBattle{i}", Count = places)] readonly Node[] fights = [];
    [Widget("ImgFrame/GrpBottom/ImgBG/FellowList/Item{i}", Count = places)] readonly Node[] crew = [];

    static SeaBattleManager Sea => SeaBattleManager.Instance;
    int dragId;
    Node? dragTarget;

    protected override void InitializePage()
    {
        base.InitializePage();
        SetButtonEventListener(backBtn, OnClickBack);
    }

    protected override void FillContent()
    {
        base.FillContent();
        Fill();
        Show();
    }

    void Fill()
    {
        for (var i = 0; i < places; i++)
        {
            FillFellow(crew[i], Sea.LeftCrew(i), Sea.GetLeftCombat(i) >= 0);
            FillBattle(fights[i], Sea.GetCombatFighterIdx(i) is >= 0 and var own ? Sea.LeftCrew(own) : null, Sea.RightCrew(i));
        }
    }

    /// <summary>Who has an opponent already is pulled from there.</summary>
    void FillFellow(Node cell, CrewMember? member, bool selected)
    {
        cell.Active = member is not null;
        if (member is null) return;
        Looks.Icon(cell.Find<Picture>("GrpFellow/ImgFellow"), member.Hero);
        Looks.Frame(cell.Find<Picture>("GrpFellow/ImgFrame"), member.Hero);
        cell.Find("GrpFellow/Blood/Fill/ImgSSkillBar")?.LocalScale = new(member.Life, 1, 1);
        cell.Find("Select")?.Active = selected;
        if (cell.Find("GrpFellow/ImgFellow") is { } face) Follow(face, selected ? 0 : member.Hero.ID);
    }

    void FillBattle(Node slot, CrewMember? own, CrewMember? enemy)
    {
        foreach (var part in new[] { "OwnPaint", "OwnBlood" }) slot.Find(part)?.Active = own is not null;
        slot.Find("OwnEmpty")?.Active = own is null;
        Fill("Own", own);
        if (enemy is not null) Fill("Enemy", enemy);
        var result = enemy is not { Life: > 0 } ? 1 : own is not { Life: > 0 } ? -1 : 0;
        slot.Find("Win")?.Active = result == 1;
        slot.Find("Lose")?.Active = result == -1;
        if (own is not null && slot.Find("OwnPaint") is { } paint) Follow(paint, own.Hero.ID);

        void Fill(string side, CrewMember? member)
        {
            slot.Find(side + "Die")?.Active = member is { Life: <= 0 };
            if (member is null) return;
            slot.Find<Picture>(side + "Paint")?.Sprite = UIUtility.LoadRoleHalfBody(member.Hero.ID);
            slot.Find($"{side}Blood/Fill/ImgSSkillBar")?.LocalScale = new(1, member.Life, 1);
        }
    }

    /// <param name="hero">Who comes along with the finger; 0 for nobody.</param>
    void Follow(Node from, int hero)
    {
        var drag = from.Need<DragListener>();
        drag.Began.Set(touch => { if (hero != 0) CreateDragRole(hero, touch.Place); });
        drag.Dragged.Set(touch => OnDrag(touch.Place));
        drag.Ended.Set(touch => OnEndDrag(touch.Place));
    }

    void CreateDragRole(int id, Vector2 at)
    {
        dragTarget.IfAlive()?.Destroy();
        (dragId, dragTarget) = (id, new Node("drag", PageBody));
        dragTarget.Add(new Picture { Sprite = UIUtility.LoadRoleHalfBody(id), Keep = true });
        dragTarget.NeedBox().Size = new(180, 224);
        OnDrag(at);
    }

    static Vector2 FromMiddle(Vector2 place) => place - new Vector2(Drawing.Width, Drawing.Height) / 2;
    void OnDrag(Vector2 at) => dragTarget.IfAlive()?.NeedBox().Place = FromMiddle(at);

    void OnEndDrag(Vector2 at)
    {
        if (!dragTarget.IsAlive()) return;
        var place = dragTarget.Position;
        dragTarget.Destroy();
        var slot = Array.FindIndex(fights, fight => IsDroppedOn(fight, place));
        if (slot < 0) return;
        Sea.SetLeftCombatById(dragId, slot);
        Fill();
    }

    /// <summary>A hero is dropped on the one who stands there, or on the empty place.</summary>
    static bool IsDroppedOn(Node fight, Vector3 place)
    {
        var target = fight.Find("OwnPaint") is { Active: true } standing ? standing : fight.Find("OwnEmpty");
        if (target is null) return false;
        var local = target.ToLocal(place);
        return target.NeedBox().Rect.Contains(new(local.X, local.Y));
    }

    /// <summary>It can be taken up again.</summary>
    void OnClickBack() { if (SeaBattleCtrl.Instance is null) Close(); else SeaBattleCtrl.QuitToMaincity(0, null); }

    [Click("ImgFrame/GrpBottom/ImgBG/BtnGo")] void OnClickGo() => Sea.StartCombat();
}
