namespace Fenwaith.Net;

/// <summary>Who may write a property of a battle room.</summary>
public enum AllowedWriter
{
    Server, // which works out the value itself
    RoomCreator, // the client that creates the room, when it creates it
    WaitingClient, // every client in the room, until the battle begins
    Participant, // every player on the starting list, once the battle has begun
    Driver, // the driver of the vehicle whose number the key begins with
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
