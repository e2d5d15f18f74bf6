using System.Numerics;

namespace Velmora.Game;

/// <summary>Lets the picture on a thing pass by.</summary>
public abstract class PassingPicture : Component
{
    /// <summary>Widths of the picture a second.</summary>
    public float scrollSpeed { get; set; }
    protected abstract Vector2 Way { get; }

    // Far from its beginning a picture can't be drawn sharply any more.
    protected override void OnFrame() => Node.Get<Renderer>()?.Material.Offset = Way * (float)(Clock.Now * scrollSpeed % 1);
}

/// <summary>Downwards.</summary>
public sealed class uv_d : PassingPicture { protected override Vector2 Way => -Vector2.UnitY; }
/// <summary>To one side; a speed below 0 goes to the other one.</summary>
public sealed class uv_l : PassingPicture { protected override Vector2 Way => -Vector2.UnitX; }
public sealed class uv_lr : PassingPicture { protected override Vector2 Way => -Vector2.UnitX; }

/// <summary>Keeps the picture on a thing where a motion wants it.</summary>
public sealed class ChangeTextureOffset : Component
{
    Vector2? lastOffset;
    public Vector2 offset { get; set; }

    protected override void OnFrame()
    {
        if (offset == lastOffset) return;
        lastOffset = offset;
        Node.Get<Renderer>()?.Material.Offset = offset;
    }
}

/// <summary>Tells the water beside it where a light falls, which then glitters there.</summary>
public sealed class SimpleSpecularLighting : Component
{
    Vector3 seen;
    public Node? specularLight { get; set; }

    // The sun goes on.
    protected override void OnFrame()
    {
        if (specularLight.IfAlive()?.Forward is not { } way || way == seen) return;
        seen = way;
        Node.Get<Sea>()?.Material.Set("_WorldLightDir", new Vector4(way, 0));
    }
}

/// <summary>Marks figures that have a bright rim. All have one, so there is nothing to do.</summary>
public sealed class AutoSetRimShader : Component;
