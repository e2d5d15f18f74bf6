namespace Velmora.Game;

/// <summary>The base of managers that their owner steps. Scripts may call the steps too.</summary>
[Scripted]
public abstract class IManager : IDisposable
{
    public abstract void addEventListener();
    public abstract void removeEventListener();
    public abstract void Update();
    public abstract void FixedUpdate();
    public abstract void Dispose();
}
