namespace Fenwaith.Net;

/// <summary>Who may write a property of a battle room.</summary>
public enum AllowedWriter
{
    /// <summary>Only the server may write the property, and works out its value.</summary>
    Server,

    /// <summary>Only the client that creates the room may write the property, when it creates the room.</summary>
    RoomCreator,

    /// <summary>Every client in the room may write the property until the battle begins.</summary>
    WaitingClient,

    /// <summary>Every player on the starting list may write the property once the battle has begun.</summary>
    Participant,

    /// <summary>The driver of a vehicle may write the property. Its key begins with the number of that vehicle.</summary>
    Driver,
}

/// <summary>Whether a property may change once it has a value.</summary>
public enum Mutability { Changeable, WriteOnce }

/// <summary>The rule for one property of a battle room.</summary>
/// <param name="Name">The key without its number: "hp" for the property "3*hp" of a vehicle, or "p" for a numbered property such as
/// "p7".</param>
/// <param name="Max">The highest value of a number, or the maximum length of a string.</param>
public sealed record RoomKeyRule(
    string Name, AllowedWriter Writer, ValueKind Kind,
    double Min = 0, double Max = 0, Mutability Mutability = Mutability.Changeable)
{
    /// <summary>Whether the value has the right type and is within the limits, no matter who writes it.</summary>
    internal bool IsValid(Value value) => value.Kind == Kind && Kind switch
    {
        ValueKind.Int => value.Int >= Min && value.Int <= Max,
        ValueKind.Double => value.Double >= Min && value.Double <= Max,
        ValueKind.Text => value.Text.Length <= Max,
        _ => true,
    };
}
