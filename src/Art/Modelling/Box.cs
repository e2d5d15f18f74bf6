using System.Numerics;

namespace Velmora.Art;

/// <summary>A plain box with sharp edges. The top may be smaller than the bottom: roofs, crates, wedges.</summary>
public static class Box
{
    public static Part Build(Vector3 centre, Vector3 halfSize, Paint paint, Vector2? topScale = null, Quaternion? turn = null)
    {
        var part = new Part();
        var top = topScale ?? Vector2.One;
        for (int corner = 0; corner < 8; corner++)
        {
            bool isTop = (corner & 4) != 0;
            var scale = isTop ? top : Vector2.One;
            var local = new Vector3(
                ((corner & 1) == 0 ? -1 : 1) * halfSize.X * scale.X,
                (isTop ? 1 : -1) * halfSize.Y,
                ((corner & 2) == 0 ? -1 : 1) * halfSize.Z * scale.Y);
            part.AddPoint(centre + Vector3.Transform(local, turn ?? Quaternion.Identity));
        }

        part.AddQuad(0, 1, 3, 2, paint);
        part.AddQuad(4, 6, 7, 5, paint);
        part.AddQuad(0, 4, 5, 1, paint);
        part.AddQuad(2, 3, 7, 6, paint);
        part.AddQuad(0, 2, 6, 4, paint);
        part.AddQuad(1, 5, 7, 3, paint);
        return part.FaceOut();
    }
}
