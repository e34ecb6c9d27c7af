namespace Fenwaith.Game;

/// <summary>A part of a vehicle at one of its upgrade stages, as shown on the carousel. Each has its own model.</summary>
public sealed record UpgradePart(TankUpgradeEnum Kind, int TankId, int Stage)
{
    public const string PathPrefix = "UPGRADES/";
    public string Path => string.Create(CultureInfo.InvariantCulture, $"{PathPrefix}{Kind}/{TankId}/{Stage}");

    /// <summary>Returns the part whose model has this path. Null if the path is invalid.</summary>
    public static UpgradePart? Parse(string path)
    {
        if (path.Split('/') is not [_, var name, var id, [var stageDigit]]) return null;
        var stage = stageDigit - '0';
        if (stage is < 1 or > UpgradableItem.StageCount) return null;
        if (!Enum.TryParse<TankUpgradeEnum>(name, out var kind)) return null;
        if (!int.TryParse(id, NumberStyles.None, CultureInfo.InvariantCulture, out var tankId)) return null;
        var part = new UpgradePart(kind, tankId, stage);
        return part.Path == path ? part : null; // numbers can be written in several ways
    }
}
