using System.Collections;
using System.Numerics;

namespace Velmora.Game;

/// <summary>The tour's look at ten fighters on a deck, with an effect between two layers of the interface. It leaves the game for good.</summary>
static class FightStop
{
    // Sides stand along Z, as in every battle.
    static readonly (float Z, float X)[] places = [(0.95f, 1.30f), (1.55f, -1.15f), (2.45f, 0.65f), (3.10f, -1.30f), (3.85f, 0.95f)];
    static readonly string[] fighters = ["8001", "8004", "8007", "8010", "8013", "8016", "8019", "8101", "8103", "8106"];

    [Stop(990, "fight")]
    internal static IEnumerator Fight()
    {
        var world = World.Current;
        world.Scenes.FindActive("GameUIRoot")?.Active = false;
        var deck = Load.Scene("map_scene/deck", "deck", beside: false).For(null);
        while (!deck.Done) yield return null;
        var page = Load.Asset<Template>("ui/examples", "battle.xml").For(null);
        var models = Array.ConvertAll(fighters, name => Load.One("monster/skin" + name, "Skin" + name).For(null));
        while (!page.Done || !Array.TrueForAll(models, model => model.Done)) yield return null;
        for (var i = 0; i < models.Length; i++)
        {
            var fighter = models[i].Result ?? throw new InvalidOperationException($"There is no figure {fighters[i]}");
            var side = i < 5 ? 1 : -1;
            (fighter.LocalPosition, fighter.LocalAngles) = (new(places[i % 5].X, 0, -side * places[i % 5].Z), new(0, 90 - side * 66, 0));
            fighter.Add(new Sparring { Place = i });
        }

        var root = new Node("Fight") { LocalScale = new(1 / Drawing.UnitsPerWorld) };
        root.NeedBox().Size = new(Drawing.Width, Drawing.Height);
        var below = Layer(page.Result?.Root ?? throw new InvalidOperationException("There is no page of a battle"), 1);
        Layer(PageReader.Read("fight", """<page><panel from="centre" at="0 130 300 56"><label at="0 0 0 0" style="heading centre" text="Ready to Board"/></panel></page>""").Root, 7);
        var effect = Effects.StandIn("ui_gold", 100).Copy(below);
        effect.LocalPosition = new(0, 200, 0);
        foreach (var renderer in effect.Below<Renderer>()) renderer.Order = 2;
        yield return Wait.Seconds(1.4f);

        Node Layer(Node template, int order)
        {
            var layer = template.Copy(root);
            var surface = layer.Need<Surface>();
            (surface.Override, surface.SortOrder) = (true, order);
            return layer;
        }
    }

    /// <summary>Strikes and is hit in turns, each fighter at other moments.</summary>
    sealed class Sparring : Component
    {
        public int Place { get; init; }
        readonly float began = World.Current.Clock.Now;
        int rounds;

        protected override void OnFrame()
        {
            if (Clock.Now < began + rounds * 1.5f + Place * 0.3f % 1.5f) return;
            if ((rounds++ + Place) % 2 == 0) { Node.Get<Animator>()?.Play($"Attack{1 + (Place + rounds) % 6}"); return; }
            Node.Get<Animator>()?.Play("BeHit1");
            var hit = Effects.StandIn(Place % 4 == 1 ? "hit_fire" : "hit_light").Copy();
            hit.LocalPosition = Node.Position + new Vector3(0.4f, 0.8f, 0);
            hit.Destroy(after: 1);
        }
    }
}
