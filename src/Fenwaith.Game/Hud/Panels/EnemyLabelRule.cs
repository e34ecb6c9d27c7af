namespace Fenwaith.Game;

/// <summary>When enemies have a label. A vehicle is outlined while the player aims at it.</summary>
internal enum EnemyLabelMode { Never, WhileOutlined, Always }

/// <summary>Hides enemies' labels in clan wars and in some battles of experienced players.</summary>
internal readonly record struct EnemyLabelRule(bool IsClanWar, bool HidesLabelsFromVeterans)
{
    public bool HidesLabels => IsClanWar || HidesLabelsFromVeterans;

    public EnemyLabelMode GetMode(GameManager? battle)
    {
        if (battle is not { IsGameStarted: true }) return EnemyLabelMode.Never;
        if (!HidesLabels) return EnemyLabelMode.Always;
        // Outside clan wars, players whose vehicle has been destroyed don't even see the label of an outlined enemy.
        var seesOutlinedEnemy = IsClanWar || battle.Vehicles.Own is { IsDestroyed: false };
        return seesOutlinedEnemy ? EnemyLabelMode.WhileOutlined : EnemyLabelMode.Never;
    }
}
