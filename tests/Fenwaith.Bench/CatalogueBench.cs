using System.Diagnostics;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Measures how long it takes to read the stats of all vehicles and weapons, and to save the profile while the game runs.
/// </summary>
public sealed class CatalogueBench : Bench
{
    private const int Rounds = 500;

    public override void Run(Report report)
    {
        using var game = GameHost.Start();
        Scenes.Root.Add(new Node("BackEndManager") { new BackEndManager() });
        var store = UserSettings.Instance.daoManager;
        store.LoadPreferenc();
        foreach (var id in TankManager.Instance.GetAvailableTankIdList()) new TankUpgrades(id).PurchaseTank();

        List<double> all = [], frames = [], saves = [];
        for (var round = 0; round < Rounds; round++)
        {
            all.Add(Milliseconds(static () =>
            {
                foreach (var tank in Tanks.All) TankManager.Instance.GetCurrentTankSettingsById(tank.GetTankID());
                foreach (var weapon in Weapons.All) WeaponManager.Instance.GetCurrentWeaponSettingsById(weapon.GetWeaponID());
            }));
        }
        report.Spread("stats-of-all", all, "ms");

        game.Advance(3);
        for (var round = 0; round < Rounds; round++)
        {
            UserManager.Instance.AddCoins(1);
            saves.Add(Milliseconds(store.SavePreferencNow));
            UserManager.Instance.AddCoins(1);
            frames.Add(Milliseconds(() => game.Advance(1 / 60.0)));
        }
        report.Spread("forced-save", saves, "ms");
        report.Spread("frame-while-saving", frames, "ms");
    }

    private static double Milliseconds(Action what)
    {
        var start = Stopwatch.GetTimestamp();
        what();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }
}
