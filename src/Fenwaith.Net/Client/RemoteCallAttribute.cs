namespace Fenwaith.Net;

/// <summary>
/// Marks a method that other clients can call by name through a <see cref="NetView"/>. Parameters can be int, double, bool, string, Vector3
/// or byte[]. An optional last parameter of type <see cref="CallInfo"/> receives details about the call.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class RemoteCallAttribute : Attribute
{
    /// <summary>
    /// Rate limit per caller. Calls beyond it are ignored. Short bursts are allowed, because calls can arrive together after a lag.
    /// </summary>
    public double MaxCallsPerSecond { get; init; } = 100;
}

/// <summary>
/// Details about a received remote call: its sender, its view, and the time on the shared clock at which the server passed it on.
/// </summary>
/// <param name="Sender">The player who made the call; null if they have left the room in the meantime.</param>
public readonly record struct CallInfo(Player? Sender, NetView View, double Time);
