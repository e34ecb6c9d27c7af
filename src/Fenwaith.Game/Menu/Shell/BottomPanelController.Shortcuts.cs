namespace Fenwaith.Game;

// Shortcuts to the upgrade cards, whose names don't match the upgrades, and to the ways into a battle.
public sealed partial class BottomPanelController
{
    public static BottomPanelController? Instance => Registry<BottomPanelController>.NewestComponent;

    public UpgradeButtonsuUI firePower => GetCard(TankUpgradeEnum.Weapon);
    public UpgradeButtonsuUI protection => GetCard(TankUpgradeEnum.Missiles);
    public UpgradeButtonsuUI crew => GetCard(TankUpgradeEnum.Shield);
    public UpgradeButtonsuUI mobility => GetCard(TankUpgradeEnum.Engine);
    public UpgradeButtonsuUI viewRange => GetCard(TankUpgradeEnum.Range);

    public void RefreshMenu() => Refresh();
    public void PlayParticleBurst(TankUpgradeEnum upgrade) => GetCard(upgrade).particleBurst.Play();
    public void OnClickPlayButton() => BattleLauncher.StartNextBattle();
    public static void GoPlay() => BattleLauncher.StartSoloBattle();
    public static void StartTutorial() => BattleLauncher.StartTutorial();
}
