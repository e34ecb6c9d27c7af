using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

[Trait("Category", "Slow")]
public sealed class UpgradePartTests
{
    [Theory]
    [InlineData(TankUpgradeEnum.Missiles)]
    [InlineData(TankUpgradeEnum.Shield)]
    [InlineData(TankUpgradeEnum.Engine)]
    [InlineData(TankUpgradeEnum.Range)]
    public void Every_upgrade_stage_has_a_part_that_fits_the_turntable(TankUpgradeEnum kind)
    {
        using var game = GameHost.Start(new GameOptions { Content = [typeof(MapDesign).Assembly] });
        foreach (var tank in Tanks.All)
            for (var stage = 1; stage <= UpgradableItem.Stages; stage++)
            {
                var path = $"UPGRADES/{kind}/{tank.GetTankID()}/{stage}";
                var mesh = Library.Find<Template>(path)!.Instantiate().Get<Model>()!.Mesh!;
                var low = new Vector3(float.MaxValue);
                var high = new Vector3(float.MinValue);
                foreach (var corner in mesh.Vertices)
                {
                    low = Vector3.Min(low, corner.Position);
                    high = Vector3.Max(high, corner.Position);
                }
                var foot = new Vector3(low.X + high.X, low.Y, low.Z + high.Z);
                Assert.InRange(foot.Length(), 0, 0.01f); // the part is centred and stands on the ground
                Assert.InRange(MathF.Max(high.X - low.X, high.Z - low.Z), 1.2f, 2.9f);
                Assert.InRange(high.Y, 0.9f, 2.5f);
                Assert.InRange(mesh.Indices.Length / 3, 300, 2500);
            }
    }

    [Theory]
    [InlineData("UPGRADES/Missiles/10101/0")]
    [InlineData("UPGRADES/Missiles/10101/5")]
    [InlineData("UPGRADES/Missiles/12345/1")]
    [InlineData("UPGRADES/Crew/10101/1")]
    [InlineData("UPGRADES/Missiles")]
    public void Invalid_upgrade_paths_have_no_part(string path)
    {
        using var game = GameHost.Start(new GameOptions { Content = [typeof(MapDesign).Assembly] });
        Assert.Null(Library.Find<Template>(path));
    }
}
