/*
 * Samples the clay's signed distance on a regular grid, puts one point into each cell whose
 * corners differ in sign, and then lays a quad around each grid edge that crosses the surface.
 * Build drives this: Sample fills the grid, AverageCrossing places a point within its cell, and
 * the local Join adds the quads. The points must exist before the joining pass, because each quad
 * looks up four cells in an array that shares its index with the samples.
 */
using System.Numerics;

namespace Velmora.Art;

/// <summary>
/// Turns clay into triangles. Space is divided into cells; every cell the surface passes through gets
/// one point, and neighbouring points are joined. Points then settle exactly onto the surface,
/// which keeps even a coarse mesh smooth.
/// </summary>
public static class SurfaceNets
{
    const int Block = 4;

    public static Part Build(Sculpture clay, float cell, Paint paint)
    {
        var part = new Part { Clay = clay, Skin = clay.Weights, Cell = cell, Tolerance = 0.3f * cell };
        var (min, max) = clay.Bounds();
        // The margin keeps a surface within the bounds away from the grid's border. The joining
        // loops start at 1 and look back one cell, so edges on the border would get no quads.
        min -= new Vector3(cell * 1.5f);
        max += new Vector3(cell * 1.5f);
        int countX = Cells(max.X - min.X, cell), countY = Cells(max.Y - min.Y, cell), countZ = Cells(max.Z - min.Z, cell);
        float[] samples = Sample(clay, min, cell, countX, countY, countZ);
        // Sample writes with this same formula, x running fastest; the two must change together.
        int Index(int x, int y, int z) => (z * countY + y) * countX + x;

        // Cells without a point keep 0, which is also a real point index. Only the four cells
        // around a crossing edge are read later, and each of those has received a point.
        var points = new int[samples.Length];
        Span<float> corners = stackalloc float[8];
        for (int z = 0; z < countZ - 1; z++)
        {
            for (int y = 0; y < countY - 1; y++)
            {
                for (int x = 0; x < countX - 1; x++)
                {
                    int inside = 0;
                    for (int corner = 0; corner < 8; corner++)
                    {
                        // Bits 0, 1 and 2 of the corner number step in x, y and z, so corner 5 is
                        // (x + 1, y, z + 1). CornerAt decodes the same order.
                        corners[corner] = samples[Index(x + (corner & 1), y + ((corner >> 1) & 1), z + (corner >> 2))];
                        inside += corners[corner] < 0 ? 1 : 0;
                    }

                    if (inside is 0 or 8) continue;
                    var local = AverageCrossing(corners);
                    var point = min + (new Vector3(x, y, z) + local) * cell;
                    points[Index(x, y, z)] = part.AddPoint(clay.Settle(point, cell * 0.5f));
                }
            }
        }

        // Each grid edge that crosses the surface is surrounded by four cells; join their points.
        for (int z = 1; z < countZ - 1; z++)
        {
            for (int y = 1; y < countY - 1; y++)
            {
                for (int x = 1; x < countX - 1; x++)
                {
                    bool inside = samples[Index(x, y, z)] < 0;
                    // A distance of exactly zero counts as outside, as it does in the cell test
                    // and in AverageCrossing; a different rule here could ask for cells that have
                    // no point.
                    if (inside != samples[Index(x + 1, y, z)] < 0)
                    {
                        Join(
                            points[Index(x, y - 1, z - 1)], points[Index(x, y, z - 1)], points[Index(x, y, z)],
                            points[Index(x, y - 1, z)], inside);
                    }

                    if (inside != samples[Index(x, y + 1, z)] < 0)
                    {
                        Join(
                            points[Index(x - 1, y, z - 1)], points[Index(x - 1, y, z)], points[Index(x, y, z)],
                            points[Index(x, y, z - 1)], inside);
                    }

                    if (inside != samples[Index(x, y, z + 1)] < 0)
                    {
                        Join(
                            points[Index(x - 1, y - 1, z)], points[Index(x, y - 1, z)], points[Index(x, y, z)],
                            points[Index(x - 1, y, z)], inside);
                    }
                }
            }
        }

        return part;

        void Join(int a, int b, int c, int d, bool forward)
        {
            // Swapping b and d reverses the winding, so the quad faces the same side of the
            // surface whichever end of the edge is inside. The rotated order used for the other
            // diagonal keeps that winding.
            if (!forward) (b, d) = (d, b);
            // Split the quad along its shorter diagonal.
            if (Vector3.DistanceSquared(part.Points[a], part.Points[c]) <= Vector3.DistanceSquared(part.Points[b], part.Points[d]))
                part.AddQuad(a, b, c, d, paint);
            else part.AddQuad(b, c, d, a, paint);
        }
    }

    /// <summary>
    /// The extra one turns a count of cells into a count of grid points: size 1 with cell 0.3 needs
    /// 4 cells and therefore 5 points.
    /// </summary>
    static int Cells(float size, float cell) => (int)MathF.Ceiling(size / cell) + 1;

    /// <summary>Measures the clay at every grid point, but skips whole blocks that are far from the surface.</summary>
    static float[] Sample(Sculpture clay, Vector3 min, float cell, int countX, int countY, int countZ)
    {
        var samples = new float[countX * countY * countZ];
        // This is 6.4 cells, while the farthest grid point of a block lies about 2.6 cells from
        // its centre. The slack allows for distances that overstate how far away the surface is.
        float safe = Block * cell * 1.6f;
        for (int z0 = 0; z0 < countZ; z0 += Block)
        {
            for (int y0 = 0; y0 < countY; y0 += Block)
            {
                for (int x0 = 0; x0 < countX; x0 += Block)
                {
                    var centre = min + (new Vector3(x0, y0, z0) + new Vector3((Block - 1) / 2f)) * cell;
                    float atCentre = clay.Distance(centre);
                    // Points of a far block all take the centre's distance. Its sign is enough,
                    // because cells without a change of sign are skipped before the values are
                    // used.
                    bool far = MathF.Abs(atCentre) > safe;
                    for (int z = z0; z < Math.Min(z0 + Block, countZ); z++)
                    {
                        for (int y = y0; y < Math.Min(y0 + Block, countY); y++)
                        {
                            for (int x = x0; x < Math.Min(x0 + Block, countX); x++)
                                samples[(z * countY + y) * countX + x] = far ? atCentre : clay.Distance(min + new Vector3(x, y, z) * cell);
                        }
                    }
                }
            }
        }

        return samples;
    }

    static Vector3 AverageCrossing(ReadOnlySpan<float> corners)
    {
        var sum = Vector3.Zero;
        int crossings = 0;
        for (int corner = 0; corner < 8; corner++)
        {
            for (int axis = 1; axis < 8; axis <<= 1)
            {
                int other = corner | axis;
                // Setting a bit leads only from the lower corner to the higher one, so each of the
                // twelve edges is looked at once.
                if (other == corner || corners[corner] < 0 == corners[other] < 0) continue;
                // The distance is taken as linear along the edge: -1 and 3 give t = 0.25. The
                // signs differ, so the divisor cannot be zero.
                float t = corners[corner] / (corners[corner] - corners[other]);
                sum += Vector3.Lerp(CornerAt(corner), CornerAt(other), t);
                crossings++;
            }
        }

        // Build calls this only for cells with mixed signs, so there is at least one crossing to
        // divide by.
        return sum / crossings;
    }

    static Vector3 CornerAt(int corner) => new(corner & 1, (corner >> 1) & 1, corner >> 2);
}
