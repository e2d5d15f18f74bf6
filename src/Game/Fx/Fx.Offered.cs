using static Velmora.Tables.EffectFollowType;
using static Velmora.Tables.EffectTargetType;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class EffectManager
{
    public void RemoveEffectByID(int effectID) => ForEach(effect => effect.EffectID == effectID, effect => effect.Dispose());
    public void RemoveOneEffectByOwnerID(Node t, int id) => First(effect => IsOf(effect, t, id))?.Pause();
    public void RemoveOneEffectByTargetID(Node t, int id) => First(effect => IsAt(effect, t, id))?.Pause();
    public void RemoveAllEffect() => Clear();
    public void RemoveAllEffect(CoreEvent e) => Clear();
}

static partial class PostEffectHelper
{
    public static Target? SharedRenderTexture { get; private set; }

    /// <param name="aspect">Width by height; 0 for those of the screen.</param>
    public static void RefSharedRenderTexture(float aspect)
    {
        sharedRenderTextureRefCount++;
        if (SharedRenderTexture is not null) return;
        var (wide, high) = (World.Current.Platform.Device.Width, World.Current.Platform.Device.Height);
        if (aspect == 0) aspect = (float)wide / high;
        var width = Math.Min(wide, renderTextureWidth);
        SharedRenderTexture = new(width, QivHelper.Round(width / aspect));
        Show(SharedRenderTexture);
    }

    public static void UnRefSharedRenderTexture()
    {
        sharedRenderTextureRefCount = Math.Max(sharedRenderTextureRefCount - 1, 0);
        if (sharedRenderTextureRefCount > 0) return;
        Show(null);
        SharedRenderTexture?.Drop();
        SharedRenderTexture = null;
    }
}
