namespace Fenwaith.Game;

/// <summary>Names the players of both sides while the battle waits for its start.</summary>
public sealed class PanelTeamListuUI : Component
{
    private const string fieldName = "Name", fieldTank = "Tank";

    private bool _isFilled;

    /// <summary>A row each, with the labels "Name" and "Tank".</summary>
    public required Template templateTeammate { get; init; }
    public required Template templateRival { get; init; }

    /// <summary>Units of the screen from one row to the next.</summary>
    public float rowDistance { get; init; } = 70;

    public void InitTeamList()
    {
        if (_isFilled || GameConfig.startingList is not { } list) return;
        _isFilled = true;
        var (own, rivals) = GameConfig.Player.IsTeamA ? (list.GetTeamAPlayers(), list.GetTeamBPlayers()) : (list.GetTeamBPlayers(), list.GetTeamAPlayers());
        Fill(own, templateTeammate, list.NetPlayerName);
        Fill(rivals, templateRival, list.NetPlayerName);
    }

    private void Fill(string[] records, Template template, string self)
    {
        var count = 0;
        foreach (var record in records)
        {
            var tank = GameNetwork.DepackTankIdFromNetPlayerName(record);
            if (tank == GameNetwork.NoVehicle) continue;
            var row = template.Make(Node);
            row.LocalPosition -= new Vector3(0, count++ * rowDistance, 0);
            if (row.Find(fieldName)?.Get<Label>() is { } name)
            {
                name.Text = PlayerName.Shown(GameNetwork.DepackNickNameFromNetPlayerName(record));
                if (record == self) name.Color = GameConfig.ownColor;
            }
            row.Find(fieldTank)?.Get<Label>()?.Text = TankManager.Instance.ResolveNameById(tank);
        }
    }
}
