namespace Fenwaith.Game;

/// <summary>Creates the labels over vehicles, and the damage numbers beside them.</summary>
public sealed class VehicleLabelTemplates
{
    // With an OverheadLabel
    public required Template EnemyLabel { get; init; }
    public required Template FriendLabel { get; init; }

    // With a DamageNumber
    public required Template DamageByPlayer { get; init; }
    public required Template OtherDamage { get; init; }

    /// <param name="layer">The parent of all labels and damage numbers.</param>
    internal VehicleLabel Create(VehicleController vehicle, Node layer) => new TankItem(
        vehicle,
        (vehicle.IsEnemy ? EnemyLabel : FriendLabel).Instantiate(layer).Get<OverheadLabel>()!,
        DamageByPlayer.Instantiate(layer).Get<DamageNumber>()!,
        OtherDamage.Instantiate(layer).Get<DamageNumber>()!);
}
