using System.Collections;
using System.Numerics;

namespace Velmora.Game;

// Sailing from point to point. The ship is the pen: behind her there is a line, and land where she has been.
partial class UIWorldExplore
{
    /// <summary>In halves of the screen's height a second.</summary>
    const float Ship_Move_Speed = 0.3f, berth = 0.75f;
    const float half = UIManager.SCREEN_HEIGHT / 2f, shore = 34, pen = 0.9f, bow = 12;

    readonly Dictionary<(int From, int To), Node> ways = [];
    readonly Dictionary<int, Node> lands = [];
    Routine? voyage;
    /// <summary>The line that she is drawing, over the dots.</summary>
    Node? wake;

    Vector2 Spot(int point) => Local(explorePoints[point].NeedBox().Centre);
    Vector2 Local(Vector3 place) { var spot = Template.ToLocal(place); return new(spot.X, spot.Y); }
    Vector2 Ship { get => Local(myship.Position); set => myship.Position = Template.ToWorld(new(value, 0)); }

    void Moor(int point)
    {
        Ship = Spot(point);
        myship.Find("EfxMovetail")?.Active = false;
        myship.Active = true;
    }

    internal override bool IsServing => base.IsServing || isMoving;

    void Sail(int to)
    {
        var from = Chart.CurrentPoint;
        wake = Ink("Line", from, to);
        Set(Way(to, () => Draw(wake, from, Ship)), () => Arrive(to));
    }

    [Click("Start/ImgFrame/BtnGo")]
    void OnClickStart()
    {
        if (isMoving || Chart.WorldExploreInfo is null) return;
        Template.Find("Start")?.Active = false;
        Ship = Spot(ChartRules.Start) - new Vector2(berth * half, 0);
        Set(Way(ChartRules.Start, null), () =>
        {
            Chart.HasStart = true;
            UpdateWorldExploreData();
        });
    }

    void Set(IEnumerator way, Action arrived)
    {
        isMoving = true;
        Template.Find("Above/Tale")?.Active = false;
        voyage?.Stop();
        voyage = Run(Steps());
        IEnumerator Steps()
        {
            yield return way;
            yield return OnTop();
            arrived();
        }
    }

    IEnumerator Way(int to, Action? drawn)
    {
        var goal = Spot(to);
        myship.Active = true;
        if (myship.Find("EfxMovetail") is { } trail)
        {
            var course = goal - Ship;
            trail.LocalAngles = new(0, 0, MathF.Atan2(course.Y, course.X) * 180 / MathF.PI);
            trail.Active = true;
            // There is one picture of her; so she turns her bow up or down.
            var steep = MathF.Abs(trail.LocalAngles.Z) >= 10 && course.X > -1;
            myship.Find("Image")?.LocalAngles = new(0, 0, steep ? MathF.CopySign(bow, course.Y) : 0);
            ShowEffect("EFX_ExploreUI_ship_perfab", trail);
        }
        while (Vector2.Distance(Ship, goal) is > 0.5f and var left)
        {
            Ship = Vector2.Lerp(Ship, goal, Math.Min(Ship_Move_Speed * half * World.Clock.Delta / left, 1));
            drawn?.Invoke();
            yield return null;
        }
        Ship = goal;
        myship.Find("EfxMovetail")?.Active = false;
    }

    void Arrive(int point)
    {
        var name = Chart.GetEventName(point);
        if (ChartRules.IsFight(name))
        {
            if (Chart.GetDungeon(point) is not null && Crews.Muster()) voyage = Run(DoPointBattle(point)); else UpdateWorldExploreData();
        }
        else if (ChartRules.IsChest(name))
            Pages.OpenPage(PAGE_ID_WORLD_EXPLORE_OPEN_CHEST, new() { ["point"] = point, ["overlap"] = true });
        else if (Ask(() => Chart.RequestWorldExploreMove(point)) != 0) UpdateWorldExploreData();
    }

    IEnumerator DoPointBattle(int point)
    {
        Template.Find("Battle")?.Active = true;
        yield return Wait.Seconds(1);
        yield return OnTop();
        Template.Find("Battle")?.Active = false;
        Chart.Fight(point);
    }

    /// <summary>Behind the ship there is ink; ahead of her there are dots, stronger where she can go at once.</summary>
    void DrawCourse()
    {
        const float next = 1, later = 0.4f;
        foreach (var way in ways.Values) way.Destroy();
        wake?.Destroy();
        wake = null;
        ways.Clear();
        var course = Chart.HasStart ? Chart.Course : [];
        foreach (var (from, to) in course.Zip(course.Skip(1)))
            if (Ink("Line", from, to) is { } line) Draw(ways[(from, to)] = line, from, Spot(to));
        foreach (var (from, state) in showStates.Index())
        {
            if (!state.exploreable) continue;
            foreach (var to in ChartRules.WaysFrom(from)
                .Where(to => showStates[to].exploreable && !showStates[to].current && !ways.ContainsKey((to, from))))
            {
                if (Ink("Dots", from, to) is not { } dots) continue;
                Draw(ways[(from, to)] = dots, from, Spot(to));
                dots.Get<Picture>()?.Colour = new(1, 1, 1, state.current ? next : later);
            }
        }
        DrawLand(course);
        if (dotted == Chart.CurrentPoint) return;
        dotted = Chart.CurrentPoint;
        // What lies ahead of a new place comes to mind one way after the other.
        var ahead = Template.Need<MapPath>();
        (ahead.mIsGoingPath, ahead.Points) = (false,
            [.. ways.Where(way => way.Value.Name.StartsWith("Dots")).OrderBy(way => way.Key.Item1 != dotted).Select(way => way.Value)]);
        ahead.GoPath();
    }
    int dotted = -1;

    Node? Ink(string kind, int from, int to)
    {
        if (Template.Find("GrpInk") is not { } paper || paper.Find(kind)?.Copy(paper, active: true) is not { } ink) return null;
        var way = Spot(to) - Spot(from);
        ink.Name = $"{kind}{from}-{to}";
        ink.NeedBox().Pivot = new(0, 0.5f);
        ink.LocalAngles = new(0, 0, MathF.Atan2(way.Y, way.X) * 180 / MathF.PI);
        ink.Position = Template.ToWorld(new(Spot(from) + Vector2.Normalize(way) * shore, 0));
        return ink;
    }

    /// <summary>As far as the ship has come.</summary>
    void Draw(Node? ink, int from, Vector2 to)
    {
        if (ink is null) return;
        ink.Get<Picture>()?.Part = Math.Max(Vector2.Distance(Spot(from), to) - shore * (ink.Name.StartsWith("Dots") ? 2 : 1.2f), 0)
            / ink.NeedBox().Width;
    }

    /// <summary>Land where she has been. What is new is drawn while one looks.</summary>
    void DrawLand(IReadOnlyList<int> course)
    {
        foreach (var gone in lands.Keys.Where(point => !course.Contains(point)).ToArray())
            if (lands.Remove(gone, out var land)) land.Destroy();
        var (first, kinds) = (lands.Count == 0, Template.Find("GrpInk/GrpLand")?.Children.ToArray() ?? []);
        // Every chart has other land.
        var map = Enumerable.Range(0, ChartRules.Points).Sum(point => Chart.GetEventType(point) * (point + 1));
        foreach (var point in course.Where(point => !lands.ContainsKey(point) && kinds.Length > 0))
        {
            var land = lands[point] = kinds[(map + point * 5) % kinds.Length].Copy(Template.Find("GrpInk/GrpDrawn")!, active: true);
            land.Position = Template.ToWorld(new(Spot(point), 0));
            if (!first || point == ChartRules.Start && course.Count == 1)
                // The page goes on drawing while it is covered.
                Tween.Run(this, pen, share => land.IfAlive()?.Get<Picture>()?.Part = share);
        }
    }
}
