using System.Numerics;

namespace Velmora.Art;

/// <summary>
/// Cloth and other thin things: a surface over two parameters, given a thickness and closed at its rim.
/// Capes, coat skirts, hat brims, sails.
/// </summary>
public static class Sheet
{
    public static Part Build(
        Func<float, float, Vector3> surface,
        int columns,
        int rows,
        float thickness,
        Func<float, float, Paint> paint,
        bool closed = false,
        Paint? lining = null)
    {
        var part = new Part();
        int stride = columns + 1;
        int layer = stride * (rows + 1);
        for (int side = 0; side < 2; side++)
        {
            for (int row = 0; row <= rows; row++)
            {
                for (int column = 0; column <= columns; column++)
                {
                    float u = column / (float)columns, v = row / (float)rows;
                    part.AddPoint(surface(u, v) + NormalAt(surface, u, v) * thickness * (side == 0 ? 0.5f : -0.5f));
                }
            }
        }

        for (int row = 0; row < rows; row++)
        {
            for (int column = 0; column < columns; column++)
            {
                int corner = row * stride + column;
                var colour = paint((column + 0.5f) / columns, (row + 0.5f) / rows);
                part.AddQuad(corner, corner + 1, corner + stride + 1, corner + stride, colour);
                int back = corner + layer;
                part.AddQuad(back, back + stride, back + stride + 1, back + 1, lining ?? colour);
            }
        }

        for (int column = 0; column < columns; column++)
        {
            float u = (column + 0.5f) / columns;
            Rim(column + 1, column, paint(u, 0));
            Rim(rows * stride + column, rows * stride + column + 1, paint(u, 1));
        }

        for (int row = 0; row < rows && !closed; row++)
        {
            float v = (row + 0.5f) / rows;
            Rim(row * stride, (row + 1) * stride, paint(0, v));
            Rim((row + 1) * stride + columns, row * stride + columns, paint(1, v));
        }

        return part.FaceOut();

        void Rim(int from, int to, Paint colour) => part.AddQuad(from, to, to + layer, from + layer, colour);
    }

    static Vector3 NormalAt(Func<float, float, Vector3> surface, float u, float v)
    {
        const float Step = 0.01f;
        var alongU = surface(u + Step, v) - surface(u - Step, v);
        var alongV = surface(u, MathF.Min(1, v + Step)) - surface(u, MathF.Max(0, v - Step));
        var normal = Vector3.Cross(alongU, alongV);
        return normal.LengthSquared() < 1e-14f ? Vector3.UnitY : Vector3.Normalize(normal);
    }
}
