/*
 * Describes how up to four joints share a point, either directly from one or two joints or through
 * Mixer when there are more candidates. Mixer keeps its amounts sorted from strongest to weakest
 * while Add is called, and Finish scales them to a sum of one.
 */
using System.Numerics;

namespace Velmora.Art;

/// <summary>Up to four joints and how strongly each moves a point. The weights add up to one.</summary>
public readonly record struct SkinWeights(Joint A, Joint B, Joint C, Joint D, Vector4 Amounts)
{
    public static SkinWeights Only(Joint joint) => new(joint, joint, joint, joint, Vector4.UnitX);

    public static SkinWeights Between(Joint first, Joint second, float amountOfSecond)
    {
        float amount = Math.Clamp(amountOfSecond, 0, 1);
        // C and D repeat the first joint with zero amounts, so they add nothing to the blend.
        return new SkinWeights(first, second, first, first, new Vector4(1 - amount, amount, 0, 0));
    }

    /// <summary>Keeps the four strongest joints.</summary>
    public struct Mixer
    {
        Joint a, b, c, d;
        Vector4 amounts;

        public void Add(Joint joint, float amount)
        {
            // With 0.5, 0.3, 0, 0 stored, adding 0.4 gives 0.5, 0.4, 0.3, 0. The weakest drops
            // out, and on a tie the earlier joint stays ahead.
            if (amount > amounts.X)
            {
                (d, c, b, a) = (c, b, a, joint);
                amounts = new Vector4(amount, amounts.X, amounts.Y, amounts.Z);
            }
            else if (amount > amounts.Y)
            {
                (d, c, b) = (c, b, joint);
                amounts = new Vector4(amounts.X, amount, amounts.Y, amounts.Z);
            }
            else if (amount > amounts.Z)
            {
                (d, c) = (c, joint);
                amounts = new Vector4(amounts.X, amounts.Y, amount, amounts.Z);
            }
            else if (amount > amounts.W)
            {
                d = joint;
                amounts.W = amount;
            }
        }

        public readonly SkinWeights Finish()
        {
            float sum = amounts.X + amounts.Y + amounts.Z + amounts.W;
            // The floor keeps an empty mixer from dividing zero by zero.
            return new SkinWeights(a, b, c, d, amounts / MathF.Max(sum, 1e-9f));
        }
    }
}
