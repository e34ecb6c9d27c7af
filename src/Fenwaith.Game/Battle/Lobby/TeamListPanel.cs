namespace Fenwaith.Game;

/// <summary>Names the players of both sides, the own one with its own row.</summary>
public abstract class TeamListPanel : Component
{
    private const string fieldName = "Name", fieldTank = "Tank";

    private bool _isFilled;

    /// <summary>A row each, with the labels "Name" and "Tank".</summary>
    public required Template TeammateRow { get; init; }
    public required Template RivalRow { get; init; }

    /// <summary>Where the rows of each side go.</summary>
    public required Node OwnSide { get; init; }
    public required Node Enemies { get; init; }

    public Color OwnNameColor { get; init; } = GameConfig.ownColor;

    /// <summary>Shows more of the vehicle in its row.</summary>
    public Action<Node, Tank>? Adorn { get; init; }

    protected void Fill(StartingList list, bool isTeamA)
    {
        if (_isFilled) return;
        _isFilled = true;
        var (own, rivals) = isTeamA ? (list.GetTeamAPlayers(), list.GetTeamBPlayers()) : (list.GetTeamBPlayers(), list.GetTeamAPlayers());
        Fill(own, OwnSide, TeammateRow, list.NetPlayerName);
        Fill(rivals, Enemies, RivalRow, list.NetPlayerName);
    }

    private void Fill(string[] records, Node side, Template template, string self)
    {
        foreach (var record in records)
        {
            var tank = GameNetwork.DepackTankIdFromNetPlayerName(record);
            if (tank == GameNetwork.NoVehicle) continue;
            var row = template.Make(side);
            if (row.Find(fieldName)?.Get<Label>() is { } name)
            {
                name.Text = PlayerName.Shown(GameNetwork.DepackNickNameFromNetPlayerName(record));
                if (record == self) name.Color = OwnNameColor;
            }
            row.Find(fieldTank)?.Get<Label>()?.Text = TankManager.Instance.ResolveNameById(tank);
            Adorn?.Invoke(row, TankManager.Instance.GetTank(tank));
        }
    }
}
