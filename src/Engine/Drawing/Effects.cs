/*
 * Builds a node tree of particle systems from nothing but a name. The lower-case name is searched
 * for words that settle colour and form, and its hash decides what the words leave open. One of
 * three local functions then fills the root: a flying core with a trail, a lasting ring with
 * motes, or a single burst. They share the root, the two colours and the unit of the enclosing
 * call.
 */
namespace Velmora.Engine;

/// <summary>
/// Effects for names that have no recipe yet. Words in the name choose kind and
/// colour, the rest of it is chance that always falls the same way.
/// </summary>
public static class Effects
{
    /// <summary>
    /// The order matters, for the first word found anywhere in the name wins: "firelight" is orange
    /// because "fire" stands before "light".
    /// </summary>
    static readonly (string Word, string Colour)[] colours =
    [
        ("fire", "#ff8a2c"), ("red", "#ff4a3c"), ("ice", "#9fe4ff"), ("water", "#4fb4ff"), ("blue", "#4fa0ff"), ("heal", "#8cf06a"),
        ("green", "#7be05a"), ("poison", "#9ad040"),
        ("purple", "#c070ff"), ("dark", "#8a5ad8"), ("gold", "#ffd24a"), ("yellow", "#ffe060"), ("light", "#fff2b0"),
        ("thunder", "#ffe860"), ("white", "#ffffff"),
    ];
    static readonly string[] usual = ["#ffd24a", "#ff9a4c", "#7fd8ff", "#c58cff", "#9cf07a", "#ff7a8c"];

    /// <param name="unit">How long a metre is: 1 in scenes, about 100 on pages.</param>
    public static Node StandIn(string name, float unit = 1)
    {
        var low = name.ToLowerInvariant();
        // Unsigned, so that the remainders below are never negative and can serve as an index.
        var chance = (uint)Controller.Hash(low);
        // Without a match the found pair is empty and its colour null, so the hash picks: 14 % 6
        // takes entry 2.
        var word = Array.Find(colours, pair => low.Contains(pair.Word)).Colour ?? usual[chance % usual.Length];
        Colour.TryParse(word, out var colour);
        var pale = colour.Mix(Colour.White, 0.6f);
        var root = Node.Template(name);
        Particles Add(string part, Particles particles)
        {
            // Lengths and what is measured by them grow with the unit, times and angles don't: at
            // 100 a size of 1.3 becomes 130. This changes the particles handed in, so each call
            // needs new ones.
            particles.Size *= unit; particles.Speed *= unit; particles.Radius *= unit; particles.Gravity *= unit; particles.Place *= unit;
            return new Node(part, root).Add(particles);
        }
        // Tested in this order: "bullet_loop" flies, and "ui_fire" lasts in the colour of fire.
        // Whatever has none of these words bursts.
        if (low.Contains("bullet") || low.Contains("fly")) Fly();
        else if (low.Contains("buff") || low.Contains("loop") || low.Contains("idle") || low.Contains("ui_")) Last();
        else Burst();
        return root;

        void Fly()
        {
            Add("core", new()
            {
                Stamp = Stamp.Dot, Rate = 40, Loops = true, Follows = true, Life = new(0.1f), Size = new(0.35f),
                Colour = pale, Glow = 0.8f,
            });
            Add("sparks", new()
            {
                Stamp = Stamp.Spark, Rate = 40, Loops = true, Life = new(0.2f, 0.4f), Size = new(0.1f, 0.2f), Radius = 0.1f,
                Colour = colour, Glow = 0.7f,
            });
            // The trail doesn't pass through Add, so its width is scaled here.
            root.Add(new Trail { Width = 0.25f * unit, Colour = colour });
        }
        void Last()
        {
            // Only at unit 1 is the ring flat; pages leave that off.
            Add("ring", new()
            {
                Stamp = Stamp.Ring, Flat = unit == 1, Rate = 1.5f, Loops = true, Follows = true, Life = new(1.2f), Size = new(1.3f),
                Grow = new(0.5f, 1), Colour = colour, Glow = 0.6f, Place = new(0, 0.03f, 0),
            });
            Add("motes", new()
            {
                Stamp = Stamp.Spark, Rate = 9, Loops = true, Follows = true, Life = new(0.7f, 1.3f), Size = new(0.08f, 0.2f),
                Radius = 0.45f, Speed = new(0.5f, 1), Spread = 5, Spin = new(-90, 90), Colour = pale, Glow = 0.7f,
            });
        }
        void Burst()
        {
            Add("flash", new()
            {
                Stamp = Stamp.Flash, Burst = 1, Duration = 0.1f, Life = new(0.16f), Size = new(1.1f), Grow = new(0.5f, 1.2f),
                Tilt = new(0, 360), Colour = pale, Glow = 0.4f,
            });
            Add("ring", new()
            {
                Stamp = Stamp.Ring, Burst = 1, Duration = 0.1f, Life = new(0.3f), Size = new(1.5f), Grow = new(0.2f, 1),
                Colour = colour, Glow = 0.6f,
            });
            // The lowest bit of the hash chooses between stretched streaks and plain sparks, so
            // one name keeps its look. Six colours being an even number, a colour picked by the
            // hash always comes with the same choice.
            Add("sparks", new()
            {
                Stamp = chance % 2 == 0 ? Stamp.Streak : Stamp.Spark, Burst = 14, Duration = 0.1f, Life = new(0.25f, 0.5f),
                Size = new(0.08f, 0.16f), Stretch = chance % 2 == 0 ? 3 : 0, Speed = new(2, 5), Spread = 180, Drag = 3, Gravity = 4,
                Colour = pale, EndColour = colour.Fade(0), Glow = 0.5f,
            });
            // Starts a little after the rest and stays white whatever the name says.
            Add("smoke", new()
            {
                Stamp = Stamp.Smoke, Burst = 4, Duration = 0.1f, Delay = 0.05f, Life = new(0.4f, 0.7f), Size = new(0.3f, 0.5f),
                Grow = new(0.6f, 1.4f), Speed = new(0.3f, 0.8f), Spread = 120, Tilt = new(0, 360), Colour = Colour.White.Fade(0.55f),
            });
        }
    }
}
