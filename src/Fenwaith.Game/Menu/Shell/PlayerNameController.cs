namespace Fenwaith.Game;

/// <summary>Shows the player's name in the main menu.</summary>
public sealed class PlayerNameController : Component
{
    public required Label NameLabel { get; init; }

    public void SetPlayerName(string name) => NameLabel.Text = name.Trim();
}
