namespace Fenwaith.Game;

/// <summary>The part of a gun sight that shows how far the weapons have reloaded.</summary>
public sealed class ReloadDisplay
{
    private int? _shownTenths;

    /// <summary>One gauge for each weapon of the vehicle, three at most.</summary>
    public required IReadOnlyList<Gauge> Gauges { get; init; }
    public required Color LoadingColor { get; init; }
    public required Color ReadyColor { get; init; }

    /// <summary>Shows the seconds until the next shot. Null for sights without this number.</summary>
    public Label? TimeLabel { get; init; }

    public void Show(VehicleWeapons weapons)
    {
        ShowTime(weapons.ReloadSecondsLeft);
        for (var i = 0; i < Math.Min(weapons.Mounts.Length, Gauges.Count); i++)
        {
            if (weapons.Mounts[i].Weapon is not { } weapon) continue;
            var progress = ReloadProgress.Get(weapon);
            Gauges[i].Fill = progress;
            Gauges[i].Color = progress < 1 ? LoadingColor : ReadyColor;
        }
    }

    private void ShowTime(float remainingSeconds)
    {
        var tenths = (int)MathF.Ceiling(remainingSeconds * 10);
        if (TimeLabel == null || tenths == _shownTenths) return;
        _shownTenths = tenths;
        TimeLabel.Text = tenths == 0 ? "" : StringCache.Instance.FormatCountdown(tenths / 10f) + "s";
    }
}
