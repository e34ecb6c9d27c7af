namespace Fenwaith.Net;

/// <summary>The ids of views. Each player has some of their own, and can create objects without asking the server for an id.</summary>
internal static class ViewIds
{
    public const int PerPlayer = 1000;

    /// <param name="viewNumber">How many objects the player has created in the room, including this one.</param>
    public static int Create(int playerId, int viewNumber) => playerId * PerPlayer + viewNumber;
    public static bool BelongsTo(int playerId, int viewId) => viewId / PerPlayer == playerId && viewId % PerPlayer != 0;

    public static bool IsInScene(int viewId) => viewId is > 0 and < PerPlayer;
}
