namespace Fenwaith.Net;

/// <summary>
/// When a battle begins for those who wait in its room: at once when players and bots have taken all places, and after a while with free
/// ones. Any of their games may say that it is time, and the server looks whether it is. All times are seconds.
/// </summary>
public static class BattleStart
{
    /// <summary>
    /// Others can come for so long before bots take the free places. Friends who press Play together are in time, and nobody waits long.
    /// </summary>
    public const int SecondsToBots = 15;

    /// <summary>
    /// Bots come at once where all who are about are in the room. Whoever has gone may come back for so long, and when somebody has come
    /// who was not about, friends may follow him for so long.
    /// </summary>
    public const int StaysAbout = 300;

    /// <summary>The same for who has gone from a battle: he reads his results without a line, and from there goes into the next one.</summary>
    public const int ReadsResults = 1800;

    /// <summary>
    /// After so long it begins with free places, for so many players at least. That is for wars, to which no bots come, and for rooms
    /// whose bots have got lost. A war counts from its first player, so that all read the same time, and begins for a single one, too.
    /// </summary>
    public const int StartGameWithMinPlayersInTime = 55, MinPlayersForGame = 2;

    /// <summary>
    /// Whoever comes into an overdue war waits for the others: all may have lost their lines, and each finds back by himself.
    /// </summary>
    public const int WaitsForLost = 15;

    /// <summary>
    /// A platoon comes under the names that it has in the menu. The others wait until its players have told what they drive.
    /// </summary>
    public const int WaitsForUnknown = 5;

    /// <summary>After that any player does what the room's master should have done.</summary>
    public const int HowLongWaitForSlowMaster = 3;

    /// <param name="waiting">Players and bots.</param>
    /// <param name="places">The room's.</param>
    public static bool IsFull(int waiting, int places) => waiting >= Math.Min(places, RoomKeys.Players);
}
