using System.Text;
using Fenwaith.Net;

namespace Fenwaith.Tests;

public sealed class ScriptsTests
{
    [Fact]
    public void Scripts_have_unique_names_and_a_reply_for_refused_requests()
    {
        var all = Scripts.All.ToArray();
        Assert.Distinct(all.Select(static script => script.File), StringComparer.OrdinalIgnoreCase);
        Assert.All(all, static script =>
        {
            Assert.Distinct(script.Fields.Select(static field => field.Name), StringComparer.OrdinalIgnoreCase);
            Assert.Equal(script.Proof != null && script != Scripts.LogIn, script.Refusal != Refusal.None);
            Assert.True(script.Reply != ReplyKind.Word || script.Words.Length > 0, script.File);
        });
    }

    [Fact]
    public void Form_fields_are_decrypted_and_invalid_values_are_refused()
    {
        var cipher = new Cipher(Cipher.DeriveKey("secret"), new byte[16]);
        var coin = Scripts.TankStatistic.Fields.Single(static field => field.Name == "coin");
        Assert.DoesNotContain("1200", coin.Encode("1200", cipher));
        Assert.Equal("1200", Read(coin, coin.Encode("1200", cipher)));
        Assert.All(["1200", coin.Encode("12x", cipher), ""], sent => Assert.Null(Read(coin, sent)));
        Assert.Equal("True", ReadAs("isai", "True"));
        Assert.Null(ReadAs("isai", "1"));
        Assert.Equal("1.5", ReadAs("ld", "1.5"));
        Assert.Null(ReadAs("ld", "NaN"));

        string? ReadAs(string name, string sent) =>
            Read(Scripts.All.SelectMany(static script => script.Fields).First(field => field.Name == name), sent);

        string? Read(ScriptField field, string sent) => field.Decode(Encoding.UTF8.GetBytes(sent), cipher);
    }
}
