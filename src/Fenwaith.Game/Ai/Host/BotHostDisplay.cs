namespace Fenwaith.Game;

/// <summary>What the lobby of a bot host shows: its state, the host itself, and the bots that it has brought to the room.</summary>
public sealed class BotHostDisplay
{
    public required LobbyPanel StatusPanel { get; init; }
    public required LobbyVehicle Vehicle { get; init; }
    public required Label NickLabel { get; init; }
    public required Label VehicleLabel { get; init; }

    /// <summary>Shows the number of battles since the program was started.</summary>
    public required Label BattleCountLabel { get; init; }

    // The bots in the room and their vehicles, one per line
    public required Label BotNamesLabel { get; init; }
    public required Label BotVehiclesLabel { get; init; }

    public void ShowHost(BotHostSettings settings)
    {
        NickLabel.Text = settings.PlayerName;
        BattleCountLabel.Text = NumberFormatter.FormatGrouped(settings.GamesPlayed);
    }

    public void ShowVehicle(Tank tank)
    {
        VehicleLabel.Text = tank.Name;
        Vehicle.Show(tank);
    }

    public void ShowBots(string[] botRecords)
    {
        var bots = Array.ConvertAll(botRecords, ParticipantRecord.Parse);
        var names = Array.ConvertAll(bots, static bot => bot.GetDisplayNick(isOwn: false));
        var vehicles = Array.ConvertAll(bots, static bot => Tanks.Get(bot.VehicleId).Name);
        BotNamesLabel.Text = StringUtils.JoinByNewLine(names);
        BotVehiclesLabel.Text = StringUtils.JoinByNewLine(vehicles);
    }
}
