using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Logs how many coins the player has, and tests the encryption of texts.</summary>
public sealed class SceneDevTest : Component
{
    public override void OnStarted() => FWDebug.Log("coins", UserSettings.Instance.Coins);

    public static void TestXor()
    {
        var crypted = CryptUtils.XorCrypt("Six against six", "k");
        Log.Info($"crypted:{crypted}:");
        var encoded = CryptUtils.EncodeToBase64(crypted);
        Log.Info($"crypted:{encoded}:");
        Log.Info($"original:{CryptUtils.XorCrypt(CryptUtils.DecodeFromBase64(encoded), "k")}:");
    }
}
