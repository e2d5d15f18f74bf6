using Velmora.Wire;

namespace Velmora.Game;

partial class SimpleRPC
{
    const double interval = 10, patience = 15;
    double beatSent = -1, beatAnswered = -1;

    /// <summary>The seconds between the last heartbeat and its answer; -1 when there was none.</summary>
    public float DelayTime { get; private set; } = -1;

    static double Now => World.Current.Clock.Real;

    /// <summary>Once a frame, by an owner who wants a silent connection to end.</summary>
    public void CheckHeartBeat()
    {
        if (!IsConnected) return;
        if (beatSent < 0 && Now - beatAnswered > interval)
        {
            Send(ClientCmdsCodes.CLIENT_HEART_BEAT);
            beatSent = Now;
        }
        else if (beatSent >= 0 && Now - beatSent > patience)
        {
            Journal.Error("heart beat timeout");
            Disconnect(false);
        }
    }

    /// <summary>The receiver of packets calls this at each answer to a heartbeat.</summary>
    public void HeartBeatCallBack() => (DelayTime, beatAnswered, beatSent) = ((float)(Now - beatSent), Now, -1);
    public void HeartBeatReset() => (beatSent, beatAnswered, DelayTime) = (-1, -1, -1);
}
