using Fenwaith.Net;

namespace Fenwaith.Game;

public static partial class RequestController
{
    /// <param name="note">What stands in the inbox, with the version of the inviting game at its end.</param>
    private static void RecievePlatoonRequest(string from, string note) =>
        PlatoonController.TakeInvitation(from, Records.Split(note, Separator.Record)[^1]);
}
