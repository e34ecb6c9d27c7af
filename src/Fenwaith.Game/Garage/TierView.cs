namespace Fenwaith.Game;

/// <summary>Shows a vehicle's tier in the colour of its league.</summary>
public sealed class TierView : Component
{
    public required Label Text { get; init; }
    public required RoundedPanel Background { get; init; }
    public required IReadOnlyList<Color> LeagueColors { get; init; }

    public void Show(int tier)
    {
        Text.Text = RomanNumerals.Format(tier);
        Background.Color = LeagueColors[Tank.GetLeague(tier)];
    }
}
