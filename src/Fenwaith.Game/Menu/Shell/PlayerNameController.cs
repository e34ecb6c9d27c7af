namespace Fenwaith.Game;

/// <summary>The player's name over the hangar.</summary>
public sealed class PlayerNameController : Component
{
    public required Label NameLabel { get; init; }

    public void SetPlayerName(string name) => NameLabel.Text = name.Trim();
}
