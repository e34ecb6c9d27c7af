namespace Fenwaith.Game;

/// <summary>The stores that can have the game. The server counts them by number.</summary>
public enum MarketId { GooglePlay, Mobiroo, iOS, Amazon, Samsung }

/// <summary>
/// The store from which this build comes: under what names the server knows its players, and where they update and rate the game.
/// </summary>
/// <param name="AccountIdPrefix">Begins the ids of accounts that were opened through this store. They are kept at the server.</param>
public sealed record Market(MarketId Id, string AccountIdPrefix)
{
    public static readonly ImmutableArray<Market> All =
    [
        new(MarketId.GooglePlay, UserAccount.GoogleIdPrefix),
        new(MarketId.Mobiroo, ""),
        new(MarketId.iOS, "i+"),
        new(MarketId.Amazon, "a+"),
        new(MarketId.Samsung, "s+"),
    ];

    static Market() => GameHost.Fresh += static () => Instance = Create();

    public static Market Instance { get; private set; } = Create();

    public static Market Create() => All[(int)MarketId.GooglePlay] with
    {
        UpdateAppUrl = AppConstant.AlternativeUrlApkForGoogleObb,
        RateAppUrl = Deployment.RateAddress,
    };

    /// <summary>The server may name another one, where its players find the game that fits it.</summary>
    public string UpdateAppUrl { get; set; } = "";
    public string RateAppUrl { get; init; } = "";

    public int IdToInt => (int)Id;
    public bool IsUpdateAppUrl => UpdateAppUrl != "";
    public bool IsRateAppUrl => RateAppUrl != "";

    /// <summary>Whoever can't update isn't told of new versions.</summary>
    public bool IsSupportedUpdateCheck() => IsUpdateAppUrl;

    public string GetAccountId(string id) => AccountIdPrefix + StringUtils.StringXorCrypt(id);
}
