using System.Numerics;

namespace Velmora.Game;

partial class GameMgr
{
    // The six expressions of a face lie in two columns on its texture.
    const int expressions = 6;
    const float step = 0.25f;

    /// <summary>Gives a face another expression, from 0 to 5.</summary>
    public void ChangeFaceUV(Node? face, int faceIndex)
    {
        if (faceIndex is < 0 or >= expressions || face.IfAlive()?.Get<Renderer>() is not { } renderer) return;
        renderer.Material.Offset = new Vector2(faceIndex % 2, faceIndex / 2) * step;
    }

    /// <summary>Expressions belong to the material of a face and go with it.</summary>
    public void CleanFaceUV(Node? face) { }
}
