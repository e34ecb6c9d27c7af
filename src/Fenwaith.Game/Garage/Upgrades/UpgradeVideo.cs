namespace Fenwaith.Game;

/// <summary>Lets the player finish an upgrade that has nearly ended by watching a video.</summary>
internal static class UpgradeVideo
{
    /// <summary>Whether the player can watch a video now. Beginners with enough gold can't, so that they learn what gold is for.</summary>
    public static bool IsOffered(UpgradableItem item) => item.Timer.CanFinishWithVideo && RewardedVideos.IsReady
        && (Tanks.GetTier(item.TankId) > 1 || UserManager.Instance.Wallet.Gold < item.Timer.GoldPriceToFinish);

    /// <summary>Plays a video, then finishes the upgrade that was running when the video started.</summary>
    /// <param name="onWatched">Called after the video with the item, and whether its upgrade was still running.</param>
    public static void Watch(UpgradableItem item, Action<UpgradableItem, bool> onWatched)
    {
        var endTime = item.Timer.EndTime;
        RewardedVideos.Show(() =>
        {
            var currentItem = item.ReloadFromProfile();
            onWatched(currentItem, currentItem.TryFinish(endTime));
        });
    }
}
