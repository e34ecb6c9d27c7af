namespace Fenwaith.Net;

/// <summary>
/// The ids of views, which are the same on all clients. Each player has 1000 of them, so that clients can create objects without asking the
/// server for an id. Those below 1000 belong to views in scenes.
/// </summary>
internal static class ViewIds
{
    public const int PerPlayer = 1000;

    /// <param name="viewNumber">How many objects the player has created in the room, including this one.</param>
    public static int Create(int playerId, int viewNumber) => playerId * PerPlayer + viewNumber;

    /// <summary>Whether the player may create an object with this id.</summary>
    public static bool BelongsTo(int playerId, int viewId) => viewId / PerPlayer == playerId && viewId % PerPlayer != 0;

    public static bool IsInScene(int viewId) => viewId is > 0 and < PerPlayer;
}
