namespace Fenwaith.Game;

/// <summary>Messages between the games of a platoon on the way to a battle, each with the receiver's nickname and a type.</summary>
internal abstract record PlatoonMessage
{
    private const char FieldSeparator = '#';
    private const string VehicleRequestType = "Get Era MM", VehicleReplyType = "Send Era MM", RoomChoiceType = "Private room";

    /// <summary>The leader asks for the teammate's vehicle. The leader's own era is sent too, but no version of the game reads it.</summary>
    public sealed record VehicleRequest(string Era) : PlatoonMessage;

    /// <summary>The teammate's answer. Both vehicles have to be from the same era.</summary>
    /// <param name="Level">Matchmaking level of the vehicle.</param>
    public sealed record VehicleReply(string Era, int Level) : PlatoonMessage;

    public sealed record RoomChoice(string RoomName, int PlatoonId) : PlatoonMessage;

    /// <returns>The message, or null if its type is unknown.</returns>
    public static PlatoonMessage? Parse(string text) => text.Split(FieldSeparator) switch
    {
        [_, VehicleRequestType, var era] => new VehicleRequest(era),
        [_, VehicleReplyType, var era, var level] => new VehicleReply(era, ConvertUtils.StringToInt(level)),
        [_, RoomChoiceType, var roomName, var id] => new RoomChoice(roomName, ConvertUtils.StringToInt(id)),
        _ => null,
    };

    public string Format(string receiver)
    {
        return this switch
        {
            VehicleRequest request => Join(VehicleRequestType, request.Era),
            VehicleReply reply => Join(VehicleReplyType, reply.Era, FormatNumber(reply.Level)),
            RoomChoice room => Join(RoomChoiceType, room.RoomName, FormatNumber(room.PlatoonId)),
            _ => throw new InvalidOperationException($"Unknown type {GetType()}: add a case for it here."),
        };

        string Join(params ReadOnlySpan<string> fields) => string.Join(FieldSeparator, [receiver, .. fields]);
        static string FormatNumber(int number) => number.ToString(CultureInfo.InvariantCulture);
    }
}
