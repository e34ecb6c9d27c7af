namespace Fenwaith.Game;

/// <summary>Lists the players of both teams while the battle is waiting to start.</summary>
public class TeamLists : Component
{
    private bool _isFilled;

    // Templates for a row, with the labels "Name" and "Tank"
    public required Template TeammateTemplate { get; init; }
    public required Template EnemyTemplate { get; init; }

    // Parent nodes of the rows
    public required Node OwnTeamRows { get; init; }
    public required Node EnemyTeamRows { get; init; }

    public void ShowTeams()
    {
        if (_isFilled) return;
        var network = GameNetwork.Session;
        if (network.Roster.StartingList is { } startingList) Fill(startingList, isOwnTeamA: network.Roster.Player.IsTeamA);
        else if (network.IsOffline) FillWithTestData();
    }

    private void Fill(StartingList startingList, bool isOwnTeamA)
    {
        _isFilled = true;
        AddRows(startingList.GetTeam(isOwnTeamA), OwnTeamRows, TeammateTemplate, startingList.NetPlayerName);
        AddRows(startingList.GetTeam(!isOwnTeamA), EnemyTeamRows, EnemyTemplate, startingList.NetPlayerName);
    }

    /// <summary>Lists invented players, if a developer opens the screen without a battle.</summary>
    private void FillWithTestData()
    {
        const int vehicleId = 10101, cannonId = 1010101;
        _isFilled = true;
        string[] names = ["Norway", "Iceland II", "Estonia III", "Portugal IV", "Denmark V", "Malta VI"];
        var players = names.Select(static (name, index) =>
            GameNetwork.BuildNetPlayerName(name, vehicleId, cannonId, isPlatinum: index == 2));
        var records = GameNetwork.SortPlayersForTeamMaking([.. players]);
        AddRows(records, OwnTeamRows, TeammateTemplate, ownRecord: "");
        AddRows(records, EnemyTeamRows, EnemyTemplate, ownRecord: "");
    }

    /// <param name="records">The players as <see cref="ParticipantRecord"/>s in text form, including those of empty slots.</param>
    private static void AddRows(string[] records, Node parent, Template template, string ownRecord)
    {
        foreach (var record in records)
        {
            var participant = ParticipantRecord.Parse(record);
            if (participant.VehicleId == ParticipantRecord.InvalidId) continue;
            var isOwn = record == ownRecord;
            var row = template.Instantiate(parent);
            var nameLabel = row.Find("Name")?.Get<Label>();
            nameLabel?.Text = PlayerName.EscapeMarkup(participant.GetDisplayNick(isOwn));
            if (isOwn) nameLabel?.Color = GameConfig.ownVehicleColor;
            row.Find("Tank")?.Get<Label>()?.Text = Tanks.GetName(participant.VehicleId);
        }
    }
}
