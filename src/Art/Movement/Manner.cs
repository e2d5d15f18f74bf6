using System.Numerics;

namespace Velmora.Art;

/// <summary>How a hero holds himself when nobody attacks; it makes portraits tell people apart.</summary>
public static class Manner
{
    public static Pose Apply(string manner, Pose relaxed) => manner switch
    {
        // Upright, one hand behind the back.
        "formal" => relaxed with
        {
            Hips = Vector3.Zero,
            HipTurn = Vector3.Zero,
            Bend = new(-6, 4, 0),
            Look = new(-2, 4, 0),
            RightFoot = new(0.03f, 0, 0),
            LeftFoot = new(0.03f, 0, 0),
            LeftHand = new(-0.20f, -0.66f, -0.40f),
        },

        // Legs apart, a fist in the air.
        "bold" => relaxed with
        {
            Hips = new(0, -0.06f, 0),
            HipTurn = new(0, -6, 0),
            Bend = new(-8, 4, 4),
            Look = new(-6, 6, -4),
            RightFoot = new(0.24f, 0, 0.02f),
            LeftFoot = new(0.20f, 0, 0.06f),
            LeftHand = new(0.46f, 0.30f, 0.36f),
        },

        // A hand at the chin, weight on one leg.
        "clever" => relaxed with
        {
            HipTurn = new(0, 6, 4),
            Bend = new(2, 0, -6),
            Look = new(4, -8, 8),
            RightFoot = new(0.02f, 0, 0),
            LeftFoot = new(0.18f, 0, 0.12f),
            LeftHand = new(-0.34f, 0.02f, 0.66f),
        },

        // Loose and low, arms hanging.
        "lazy" => relaxed with
        {
            Hips = new(0.09f, -0.05f, 0.02f),
            HipTurn = new(-4, -10, -6),
            Bend = new(10, 6, 8),
            Look = new(-4, 6, -10),
            LeftHand = new(0.26f, -0.92f, 0.10f),
        },
        _ => relaxed,
    };
}
