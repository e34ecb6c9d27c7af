namespace Fenwaith.Game;

/// <summary>Lists the players of both teams while the battle is waiting to start.</summary>
public sealed class PanelTeamListuUI : Component
{
    private const string fieldName = "Name", fieldTank = "Tank";

    private bool _isFilled;

    /// <summary>Template for a teammate's row, with the labels "Name" and "Tank".</summary>
    public required Template templateTeammate { get; init; }

    /// <summary>Template for an enemy's row, with the labels "Name" and "Tank".</summary>
    public required Template templateRival { get; init; }

    /// <summary>Parent node of the rows for the player's own team.</summary>
    public required Node OwnSide { get; init; }

    /// <summary>Parent node of the rows for the enemy team.</summary>
    public required Node Enemies { get; init; }

    public void InitTeamList()
    {
        if (_isFilled) return;
        if (GameConfig.startingList is not { } list)
        {
            if (AppManager.HasToSetupTestData) FillForTest();
            return;
        }
        _isFilled = true;
        var (a, b) = (list.GetTeamAPlayers(), list.GetTeamBPlayers());
        var isTeamA = GameConfig.Player.IsTeamA;
        Fill(isTeamA ? a : b, OwnSide, templateTeammate, list.NetPlayerName);
        Fill(isTeamA ? b : a, Enemies, templateRival, list.NetPlayerName);
    }

    /// <summary>Fills the list with test data, if the screen is opened without a battle.</summary>
    private void FillForTest()
    {
        _isFilled = true;
        string[] names = ["Norway", "Iceland II", "Estonia III", "Portugal IV", "Denmark V", "Malta VI"];
        var players = names.Select(static (name, place) =>
            GameNetwork.BuildNetPlayerName(name, 10101, 1010101, isPlatinum: place == 2));
        var records = GameNetwork.SortPlayersForTeamMaking([.. players]);
        Fill(records, OwnSide, templateTeammate, self: "");
        Fill(records, Enemies, templateRival, self: "");
    }

    private static void Fill(string[] records, Node side, Template template, string self)
    {
        foreach (var record in records)
        {
            var tank = GameNetwork.DepackTankIdFromNetPlayerName(record);
            if (tank == GameNetwork.NoVehicle) continue;
            var row = template.Instantiate(side);
            if (row.Find(fieldName)?.Get<Label>() is { } name)
            {
                name.Text = PlayerName.EscapeMarkup(GameNetwork.DepackNickNameFromNetPlayerName(record));
                if (record == self) name.Color = GameConfig.ownColor;
            }
            row.Find(fieldTank)?.Get<Label>()?.Text = TankManager.Instance.ResolveNameById(tank);
        }
    }
}
