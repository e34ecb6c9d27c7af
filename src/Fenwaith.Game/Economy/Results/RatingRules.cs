namespace Fenwaith.Game;

/// <summary>Which players are asked to rate the game or to visit the community's page, and what they get for rating it.</summary>
internal sealed class RatingRules(UserSettings profile)
{
    public const double NoticeDelaySeconds = 1;

    private const int MinVictoriesToRate = 2, MinVictoriesToLike = 7;

    /// <summary>Names of the server settings that allow the question and its reward.</summary>
    private const string RatingSetting = "rateus", RewardSetting = "rateustext";

    public bool IsRatingRewarded => Preferences.GetInteger(RewardSetting) == 1;

    public bool CanAskForRating() => !profile.IsAppRated
        && profile.LifetimeTotals.CountWins() >= MinVictoriesToRate
        && Preferences.GetInteger(RatingSetting) != 0
        && Market.Instance.IsRateAppUrl;

    public bool CanSuggestCommunity() => profile is { IsAppRated: true, IsFacebookLiked: false }
        && profile.LifetimeTotals.CountWins() >= MinVictoriesToLike
        && Deployment.WebAddress != "";

    /// <summary>Remembers that the player has rated the game, and pays the reward if there is one.</summary>
    /// <returns>Whether a reward was paid.</returns>
    public bool CompleteRating()
    {
        profile.IsAppRated = true;
        if (!IsRatingRewarded) return false;
        Rewards.PayReward(LikeRateUsuUI.CoinsForRateUs, golds: 0, NoticeDelaySeconds);
        BackEndManager.Instance?.Wallet.ReportPrice("Click Rate", LikeRateUsuUI.CoinsForRateUs);
        return true;
    }
}
