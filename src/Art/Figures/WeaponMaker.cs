using System.Numerics;

namespace Velmora.Art;

/// <summary>
/// Weapons, made where the fist holds them: the joint "WeaponR" or "WeaponL" lies in the grip,
/// +Z points where the weapon points and the edge looks towards -Y.
/// </summary>
public static partial class WeaponMaker
{
    static readonly Paint Steel = Paint.Hex(0xC9D3DD, 0.9f);
    static readonly Paint DarkSteel = Paint.Hex(0x5A6370, 0.7f);
    static readonly Paint Gold = Paint.Hex(0xE5B94E, 0.9f);
    static readonly Paint Wood = Paint.Hex(0x8A5A34, 0.1f);
    static readonly Paint Grip = Paint.Hex(0x4A2E26);

    public static void Make(Workbench bench)
    {
        MakeFor(bench, "weapon", Joint.WeaponR);
        MakeFor(bench, "offhand", Joint.WeaponL);
    }

    static void MakeFor(Workbench bench, string line, Joint joint)
    {
        string kind = bench.Recipe.Word(line, "none");
        int before = bench.Parts.Count;
        float size = bench.Measures.Scale * (0.75f + 0.25f * bench.Measures.HandSize) * bench.Recipe.Number(line, 1, 3);
        var tools = new Smith(bench, joint, size);
        var first = bench.Recipe.Has(line) && bench.Recipe.Word(line, "", 1).Length == 6
            ? bench.Recipe.Colour(line, 0, 1) with { Shine = 0.8f } : Steel;
        var second = bench.Recipe.Colour(line, 0xE5B94E, 2) with { Shine = 0.8f };
        switch (kind)
        {
            case "sabre":
                tools.Hilt(second);
                tools.Edge(
                    first, (0.06f, -0.022f, 0.020f), (0.30f, -0.012f, 0.030f), (0.52f, 0.018f, 0.062f),
                    (0.68f, 0.058f, 0.094f), (0.76f, 0.096f, 0.098f));
                break;
            case "cutlass":
                tools.Hilt(second);
                tools.Edge(
                    first, (0.06f, -0.026f, 0.024f), (0.25f, -0.040f, 0.026f), (0.44f, -0.052f, 0.034f),
                    (0.56f, -0.030f, 0.046f), (0.66f, 0.046f, 0.050f));
                break;
            case "rapier":
                tools.Hilt(second);
                tools.Edge(first, (0.06f, -0.015f, 0.015f), (0.55f, -0.011f, 0.011f), (0.90f, 0.0f, 0.001f));
                break;
            case "greatsword":
                tools.Pole(-0.16f, 0.08f, 0.019f, Grip);
                tools.Pole(-0.20f, -0.15f, 0.030f, second);
                tools.Bar(new Vector3(0, 0, 0.09f), new Vector3(0.028f, 0.13f, 0.022f), second);
                tools.Edge(first, (0.10f, -0.052f, 0.052f), (0.80f, -0.066f, 0.066f), (0.98f, 0.0f, 0.002f));
                break;
            case "axe":
                tools.Pole(-0.14f, 0.50f, 0.018f, Wood);
                tools.AxeHead(first, 0.42f, 1);
                tools.Pole(0.50f, 0.53f, 0.024f, second);
                break;
            case "greataxe":
                tools.Pole(-0.30f, 0.68f, 0.021f, Wood);
                tools.AxeHead(first, 0.56f, 1.25f);
                tools.AxeHead(first, 0.56f, -1.25f);
                tools.Pole(0.68f, 0.74f, 0.028f, second);
                break;
            case "hammer":
                tools.Pole(-0.30f, 0.62f, 0.021f, Wood);
                tools.Bar(new Vector3(0, 0, 0.60f), new Vector3(0.085f, 0.15f, 0.085f), first);
                tools.Bar(new Vector3(0, -0.135f, 0.60f), new Vector3(0.096f, 0.024f, 0.096f), second);
                tools.Bar(new Vector3(0, 0.135f, 0.60f), new Vector3(0.096f, 0.024f, 0.096f), second);
                break;
            case "anchor": tools.Anchor(first == Steel ? DarkSteel : first, second); break;
            case "trident":
                tools.Pole(-0.50f, 0.56f, 0.016f, Wood);
                tools.Trident(first);
                break;
            case "staff":
                tools.Pole(-0.46f, 0.52f, 0.018f, Wood);
                tools.Orb(first == Steel ? Paint.Hex(0x6FE0E8) : first, second);
                break;
            case "pistol":
                tools.Gun(0.30f, 0.024f, 0.012f, first == Steel ? DarkSteel : first, second, false);
                break;
            case "blunderbuss": tools.Gun(0.46f, 0.026f, 0.040f, first == Steel ? Gold : first, second, true); break;
            case "rifle": tools.Gun(0.78f, 0.020f, 0.004f, first == Steel ? DarkSteel : first, second, true); break;
            case "gauntlet": tools.Gauntlet(first, second); break;
            case "hook": tools.Hook(first); break;
            case "lantern": tools.Lantern(second); break;
            default: MakeTool(tools, kind, first == Steel ? null : first with { Shine = 0.1f }, second with { Shine = 0.3f }); break;
        }

        var points = bench.Parts.Skip(before).SelectMany(part => part.Points)
            .Select(point => bench.Skeleton.From(joint, point)).ToArray();
        if (points.Length == 0) return;
        bench.Skeleton.Held[joint] = [.. ways.Select(way => points.MaxBy(point => Vector3.Dot(point, way))).Distinct()];
    }

    /// <summary>To all sides and corners.</summary>
    static readonly Vector3[] ways = [.. from x in (float[])[-1, 0, 1] from y in (float[])[-1, 0, 1] from z in (float[])[-1, 0, 1]
        where (x, y, z) != (0, 0, 0) select new Vector3(x, y, z)];

    /// <summary>The tools of the trade. "Along" is the distance from the grip towards the tip.</summary>
    sealed class Smith(Workbench bench, Joint joint, float size)
    {
        Vector3 At(float x, float y, float z) => bench.Skeleton.At(joint, new Vector3(x, y, z) * size);

        /// <summary>A blade; each station says where edge and back are, measured towards the back.</summary>
        public void Edge(Paint metal, params ReadOnlySpan<(float Along, float Edge, float Back)> stations) => Edge(metal, 0, stations);

        /// <param name="below">How far it lies below the grip.</param>
        public void Edge(Paint metal, float below, params ReadOnlySpan<(float Along, float Edge, float Back)> stations)
        {
            var list = new List<Blade.Station>();
            foreach (var (along, edge, back) in stations) list.Add(new Blade.Station(along, edge, back, 0.011f));
            bench.Fix(Blade.Build(list, metal, p => At(p.Y, p.X - below, p.Z)), joint);
        }

        public void Pole(float from, float to, float radius, Paint paint) =>
            bench.Fix(Turned.Pole(At(0, 0, from), At(0, 0, to), radius * size, radius * size, 9, paint), joint);

        public void Rod(Vector3 from, Vector3 to, float radius, Paint paint) =>
            bench.Fix(Turned.Pole(At(from.X, from.Y, from.Z), At(to.X, to.Y, to.Z), radius * size, radius * size, 7, paint), joint);

        /// <summary>Made on a lathe: rings of distance from the foot, radius and paint.</summary>
        public void Turn(Vector3 foot, Vector3 way, params ReadOnlySpan<(float Along, float Radius, Paint Paint)> rings)
        {
            var profile = new List<Turned.Ring>();
            foreach (var (along, radius, paint) in rings) profile.Add(new(along * size, radius * size, paint));
            var next = foot + way;
            bench.Fix(Turned.Build(profile, 14, Turned.Along(At(foot.X, foot.Y, foot.Z), At(next.X, next.Y, next.Z))), joint);
        }

        /// <summary>The same from the grip towards the tip.</summary>
        public void Along(params ReadOnlySpan<(float Along, float Radius, Paint Paint)> rings) => Turn(default, Vector3.UnitZ, rings);

        public void Ring(Vector3 middle, float radius, float thick, Paint paint)
        {
            const int steps = 14;
            var clay = new Sculpture();
            Vector3 On(int step) => At(middle.X, middle.Y + radius * MathF.Sin(step * MathF.Tau / steps),
                middle.Z + radius * MathF.Cos(step * MathF.Tau / steps));
            for (var step = 0; step < steps; step++) clay.Add(joint, new Limb(On(step), On(step + 1), thick * size, thick * size));
            bench.Sculpt(clay, paint, 15);
        }

        public void Cloth(Func<float, float, Vector3> surface, Func<float, float, Paint> paint, int columns = 6) =>
            bench.Fix(Sheet.Build((u, v) => surface(u, v) is var p ? At(p.X, p.Y, p.Z) : default, columns, 4, 0.012f * size, paint), joint);

        public void Bar(Vector3 middle, Vector3 halfSize, Paint paint)
        {
            var clay = new Sculpture();
            clay.Add(joint, new Block(At(middle.X, middle.Y, middle.Z), halfSize * size, 0.012f * size, bench.Skeleton.Turn(joint)));
            bench.Sculpt(clay, paint, 17);
        }

        /// <summary>Grip, pommel, a disc guard and a bow that protects the fingers.</summary>
        public void Hilt(Paint metal)
        {
            Pole(-0.06f, 0.06f, 0.017f, Grip);
            Pole(-0.085f, -0.055f, 0.026f, metal);
            bench.Fix(Turned.Pole(At(0, 0, 0.055f), At(0, 0, 0.070f), 0.062f * size, 0.056f * size, 14, metal), joint);
            Vector3 Bow(float u, float v)
            {
                float angle = -0.1f + v * 3.3f;
                return At((u - 0.5f) * 0.030f, -0.015f - 0.062f * MathF.Sin(angle), 0.062f * MathF.Cos(angle));
            }

            bench.Fix(Sheet.Build(Bow, 1, 10, 0.010f * size, (_, _) => metal), joint);
        }

        public void AxeHead(Paint metal, float along, float side)
        {
            Blade.Station[] stations =
            [
                new(0.00f, -0.045f, 0.045f, 0.026f), new(0.06f, -0.048f, 0.048f, 0.022f),
                new(0.14f, -0.085f, 0.085f, 0.014f), new(0.21f, -0.140f, 0.140f, 0.003f),
            ];
            bench.Fix(Blade.Build(stations, metal, p => At(p.Y, -p.Z * side, along + p.X * MathF.Abs(side))), joint);
        }

        /// <summary>The arms of the anchor lie askew, so that they show from the front and from the side.</summary>
        public void Anchor(Paint iron, Paint ring)
        {
            Vector3 Flat(float across, float along) => At(across * 0.5f, across * 0.87f, along);
            var clay = new Sculpture();
            clay.Add(joint, new Limb(Flat(0, -0.34f), Flat(0, 0.70f), 0.016f * size, 0.040f * size));
            clay.Add(joint, new Limb(Flat(-0.18f, -0.20f), Flat(0.18f, -0.20f), 0.028f * size, 0.028f * size), 0.02f * size);
            for (int side = -1; side <= 1; side += 2)
            {
                var previous = Flat(0, 0.72f);
                for (int step = 1; step <= 4; step++)
                {
                    float angle = step * 0.34f;
                    var next = Flat(side * 0.36f * MathF.Sin(angle), 0.38f + 0.34f * MathF.Cos(angle));
                    clay.Add(
                        joint,
                        new Limb(previous, next, (0.050f - step * 0.003f) * size, (0.047f - step * 0.003f) * size),
                        0.02f * size);
                    previous = next;
                }

                clay.Add(
                    joint,
                    new Limb(Flat(side * 0.35f, 0.47f), Flat(side * 0.385f, 0.30f), 0.078f * size, 0.006f * size),
                    0.02f * size);
            }

            bench.Sculpt(clay, iron, 18);
            var loop = new Sculpture();
            for (int step = 0; step < 8; step++)
            {
                Vector3 On(int i) => Flat(0.062f * MathF.Sin(i * MathF.Tau / 8), -0.40f + 0.062f * MathF.Cos(i * MathF.Tau / 8));
                loop.Add(joint, new Limb(On(step), On(step + 1), 0.016f * size, 0.016f * size));
            }

            bench.Sculpt(loop, ring, 13);
        }

        public void Trident(Paint metal)
        {
            Bar(new Vector3(0, 0, 0.58f), new Vector3(0.018f, 0.115f, 0.020f), metal);
            for (int prong = -1; prong <= 1; prong++)
            {
                float across = prong * 0.098f, tip = prong == 0 ? 0.88f : 0.80f;
                Blade.Station[] stations =
                [
                    new(0.58f, -0.015f, 0.015f, 0.012f), new(tip - 0.12f, -0.013f, 0.013f, 0.012f),
                    new(tip - 0.10f, -0.034f, 0.034f, 0.012f), new(tip, -0.001f, 0.001f, 0.001f),
                ];
                bench.Fix(Blade.Build(stations, metal, p => At(p.Y, p.X + across, p.Z)), joint);
            }
        }

        public void Orb(Paint crystal, Paint metal)
        {
            var clay = new Sculpture();
            clay.Add(joint, new Ball(At(0, 0, 0.64f), 0.072f * size));
            bench.Sculpt(clay, crystal with { Shine = 1, Glow = 0.65f }, 17);
            for (int claw = 0; claw < 3; claw++)
            {
                float angle = claw * MathF.Tau / 3;
                Vector3 Arc(float u, float v)
                {
                    float spread = 0.02f + 0.085f * MathF.Sin(v * 2.6f);
                    var around = new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * spread
                        + new Vector2(-MathF.Sin(angle), MathF.Cos(angle)) * (u - 0.5f) * 0.034f * (1.1f - v);
                    return At(around.X, around.Y, 0.51f + v * 0.24f);
                }

                bench.Fix(Sheet.Build(Arc, 1, 7, 0.014f * size, (_, _) => metal), joint);
            }
        }

        /// <summary>A flintlock: the stock bends down into the fist, the barrel may end in a bell.</summary>
        public void Gun(float length, float radius, float bell, Paint metal, Paint trim, bool shoulderStock)
        {
            var stock = new Sculpture();
            stock.Add(joint, new Limb(At(0, -0.028f, -0.005f), At(0, 0.030f, 0.060f), 0.024f * size, 0.023f * size));
            stock.Add(joint, new Limb(At(0, 0.036f, 0.05f), At(0, 0.040f, length * 0.62f), 0.026f * size, 0.019f * size), 0.02f * size);
            if (shoulderStock)
                stock.Add(joint, new Limb(At(0, 0.030f, 0.04f), At(0, -0.005f, -0.19f), 0.024f * size, 0.045f * size), 0.02f * size);
            bench.Sculpt(stock, Wood, 14);
            Turned.Ring[] barrel =
            [
                new(0.03f * size, 0.0001f, metal), new(0.03f * size, radius * size, metal), new(
                    (length - 0.06f) * size, radius * 0.85f * size, trim),
                new((length - 0.045f) * size, (radius * 0.95f + bell * 0.4f) * size, metal),
                new(length * size, (radius + bell) * size, Paint.Hex(0x15131A)), new(
                    (length - 0.03f) * size, 0.0001f, metal),
            ];
            bench.Fix(Turned.Build(barrel, 10, Turned.Along(At(0, 0.064f, 0), At(0, 0.064f, 1))), joint);
            Bar(new Vector3(0, 0.085f, 0.05f), new Vector3(0.010f, 0.022f, 0.016f), trim);
        }

        /// <summary>A plated glove around the fist.</summary>
        public void Gauntlet(Paint metal, Paint trim)
        {
            var hand = joint - 1;
            float big = bench.Measures.HandSize * bench.Measures.Scale * 1.12f;
            var clay = new Sculpture();
            clay.Add(
                hand,
                new Block(
                    bench.Skeleton.At(hand, new Vector3(0, -0.055f, 0) * big),
                    new Vector3(0.060f, 0.058f, 0.072f) * big, 0.028f * big, bench.Skeleton.Turn(hand)));
            for (int knuckle = 0; knuckle < 3; knuckle++)
            {
                clay.Add(
                    hand,
                    new Ball(bench.Skeleton.At(hand, new Vector3(0, -0.112f, (knuckle - 1) * 0.044f) * big), 0.026f * big),
                    0.012f * big);
            }

            var part = bench.Sculpt(clay, metal, 16);
            part.Colour(point => Vector3.Distance(point, bench.Skeleton.At(hand, new Vector3(0, -0.155f, 0) * big)) - 0.062f * big, trim);
            var wrist = bench.Skeleton.Position(hand);
            var elbow = bench.Skeleton.Position(hand - 1);
            Turned.Ring[] cuff =
            [
                new(0.0f, 0.052f * big, metal), new(0.075f * big, 0.082f * big, trim),
                new(0.085f * big, 0.082f * big, trim), new(0.088f * big, 0.05f * big, trim.Darker()),
            ];
            bench.Fix(Turned.Build(cuff, 14, Turned.Along(wrist, elbow)), hand - 1);
        }

        public void Hook(Paint metal)
        {
            var clay = new Sculpture();
            var previous = At(0, -0.02f, 0);
            for (int step = 1; step <= 8; step++)
            {
                float angle = step * 0.52f;
                var next = At(0, -0.10f - 0.075f * MathF.Sin(angle), 0.070f * (1 - MathF.Cos(angle)) - 0.02f);
                clay.Add(joint, new Limb(previous, next, (0.021f - step * 0.0022f) * size,
                    (0.019f - step * 0.0022f) * size), 0.01f * size);
                previous = next;
            }

            bench.Sculpt(clay, metal, 12);
        }

        public void Lantern(Paint metal)
        {
            Turned.Ring[] profile =
            [
                new(0.0f, 0.001f, metal), new(0.0f, 0.055f * size, metal), new(0.022f * size, 0.055f * size, Paint.Hex(0xFFD873, 0.4f, 1)),
                new(0.125f * size, 0.055f * size, metal), new(0.14f * size, 0.062f * size, metal),
                new(0.19f * size, 0.012f * size, metal), new(
                    0.23f * size, 0.001f, metal),
            ];
            bench.Fix(Turned.Build(profile, 8, Turned.Along(At(0, -0.26f, 0), At(0, 0, 0))), joint);
        }
    }
}
