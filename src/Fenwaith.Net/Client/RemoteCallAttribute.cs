namespace Fenwaith.Net;

/// <summary>
/// Marks a method that other clients can call by its name, through the view that its object was added to. The parameters can be int,
/// double, bool, string, Vector3 or byte[]; a last one of the type <see cref="CallInfo"/> tells who called.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class RemoteCallAttribute : Attribute
{
    /// <summary>
    /// Rate limit for each caller. Further calls are ignored, since no honest player sends so many. After a lag, the calls of a few seconds
    /// may arrive at once.
    /// </summary>
    public double MaxPerSecond { get; init; } = 100;
}

/// <summary>Who called, through which view and when on the shared clock.</summary>
/// <param name="Sender">Null when the player has left in the meantime.</param>
public readonly record struct CallInfo(Player? Sender, NetView View, double Time);
