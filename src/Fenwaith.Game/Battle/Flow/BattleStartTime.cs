namespace Fenwaith.Game;

/// <summary>When the battle starts, on the room's shared clock. Clients propose times, and the room accepts the first one.</summary>
public sealed class BattleStartTime(NetworkSession network)
{
    /// <summary>The start time in seconds. 0 until the room has announced it.</summary>
    public double Seconds { get; private set; }

    public bool IsKnown { get; private set; }
    public bool IsReached => IsKnown && network.SharedTime >= Seconds;
    public float SecondsLeft => (float)Math.Max(0, Seconds - network.SharedTime);
    public float ElapsedSeconds => (float)(network.SharedTime - Seconds);
    public void Propose(double secondsFromNow) =>
        network.Client.Write(RoomKeys.StartsAt, network.SharedTime + secondsFromNow);

    public void Set(double seconds)
    {
        Seconds = seconds;
        IsKnown = true;
    }

    /// <summary>Reads the start time, which may have been set while this client was disconnected or loading the map.</summary>
    public void Read(IReadOnlyDictionary<string, Value> roomProperties)
    {
        if (roomProperties.TryGetValue(RoomKeys.StartsAt, out var startTime)) Set(startTime.Double);
    }
}
