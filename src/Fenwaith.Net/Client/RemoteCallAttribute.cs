namespace Fenwaith.Net;

/// <summary>
/// Marks a method that other clients may call by its name through the view it was added to. Its parameters are int, double, bool,
/// string, Vector3 or byte[]; a last one of the type <see cref="CallInfo"/> tells who called.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class RemoteCallAttribute : Attribute
{
    /// <summary>
    /// More calls through one view than an honest player can send are ignored.
    /// After a slow line those of some seconds may come at once.
    /// </summary>
    public double MostPerSecond { get; init; } = 100;
}

/// <summary>Who called, through which view and when on the shared clock.</summary>
/// <param name="Sender">Null when the player has left meanwhile.</param>
public readonly record struct CallInfo(Player? Sender, NetView View, double Time);
