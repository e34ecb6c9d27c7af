namespace Fenwaith.Game;

/// <summary>Lists the players of both teams while the battle is waiting to start.</summary>
public sealed partial class PanelTeamListuUI : Component
{
    private const string fieldName = "Name", fieldTank = "Tank";

    private bool _isFilled;

    /// <summary>Template for a teammate's row, with the labels "Name" and "Tank".</summary>
    public required Template TeammateTemplate { get; init; }

    /// <summary>Template for an enemy's row, with the labels "Name" and "Tank".</summary>
    public required Template EnemyTemplate { get; init; }

    /// <summary>Parent node of the rows for the player's own team.</summary>
    public required Node OwnTeamRows { get; init; }

    /// <summary>Parent node of the rows for the enemy team.</summary>
    public required Node EnemyTeamRows { get; init; }

    public void ShowTeams()
    {
        if (_isFilled) return;
        if (GameConfig.startingList is not { } startingList)
        {
            if (AppManager.HasToSetupTestData) FillWithTestData();
            return;
        }
        _isFilled = true;
        var (teamA, teamB) = (startingList.GetTeam(isTeamA: true), startingList.GetTeam(isTeamA: false));
        var isTeamA = GameConfig.Player.IsTeamA;
        Fill(isTeamA ? teamA : teamB, OwnTeamRows, TeammateTemplate, startingList.NetPlayerName);
        Fill(isTeamA ? teamB : teamA, EnemyTeamRows, EnemyTemplate, startingList.NetPlayerName);
    }

    /// <summary>Fills the list with test data, if the screen is opened without a battle.</summary>
    private void FillWithTestData()
    {
        _isFilled = true;
        string[] names = ["Norway", "Iceland II", "Estonia III", "Portugal IV", "Denmark V", "Malta VI"];
        var players = names.Select(static (name, index) =>
            GameNetwork.BuildNetPlayerName(name, 10101, 1010101, isPlatinum: index == 2));
        var records = GameNetwork.SortPlayersForTeamMaking([.. players]);
        Fill(records, OwnTeamRows, TeammateTemplate, ownRecord: "");
        Fill(records, EnemyTeamRows, EnemyTemplate, ownRecord: "");
    }

    private static void Fill(string[] records, Node parent, Template template, string ownRecord)
    {
        foreach (var record in records)
        {
            var participant = ParticipantRecord.Parse(record);
            if (participant.VehicleId == ParticipantRecord.InvalidId) continue;
            var row = template.Instantiate(parent);
            if (row.Find(fieldName)?.Get<Label>() is { } nameLabel)
            {
                nameLabel.Text = PlayerName.EscapeMarkup(participant.GetDisplayNick(isOwn: record == ownRecord));
                if (record == ownRecord) nameLabel.Color = GameConfig.ownVehicleColor;
            }
            row.Find(fieldTank)?.Get<Label>()?.Text = Tanks.GetName(participant.VehicleId);
        }
    }
}
