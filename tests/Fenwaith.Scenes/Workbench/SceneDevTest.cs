using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Tells the log what the player has, and shows that a scrambled text comes back.</summary>
public sealed class SceneDevTest : Component
{
    public override void Started() => FWDebug.Log("coins", UserSettings.Instance.Coins);

    public static void TestXor()
    {
        var crypted = CryptUtils.XorCrypt("Six against six", "k");
        Log.Info($"crypted:{crypted}:");
        var encoded = CryptUtils.EncodeToBase64(crypted);
        Log.Info($"crypted:{encoded}:");
        Log.Info($"original:{CryptUtils.XorCrypt(CryptUtils.DecodeFromBase64(encoded), "k")}:");
    }
}
