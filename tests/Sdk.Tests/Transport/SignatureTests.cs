using System;
using System.Security.Cryptography;
using System.Text;
using Newtonsoft.Json.Linq;
using Rpc.Transport;
using Rpc.Transport.Authorization;

namespace Sdk.Tests.Transport;

public class SignatureTests
{
    [Theory]
    [InlineData("""{"b":1,"a":"x"}""", "{a=s:x\nb=n:1\n}\n")]
    [InlineData("""{"a":{},"B":[],"c":[true,null,2.0,1.5,1e3]}""", "{B=[]\na={}\nc=[b:true\nn:null\nn:2.0\nn:1.5\nn:1000.0\n]\n}\n")]
    [InlineData("""{"a":"two\nlines","t":"2024-03-01T14:05:06Z"}""", "{a=s:two\nlines\nt=s:03/01/2024 14:05:06\n}\n")]
    public void A_json_body_is_folded_to_a_canonical_text(string body, string folded)
    {
        var text = new StringBuilder();
        Signature.FoldJson(JObject.Parse(body), text);
        Assert.Equal(folded, text.ToString());

        var digest = Convert.ToHexString(MD5.HashData(Encoding.UTF8.GetBytes($"{{body={folded}timestamp=s:T\n}}\n")));
        Assert.Contains(digest, Encoding.UTF8.GetString(Convert.FromBase64String(Signature.ComputeSignature(body, "T"))));
    }

    [Fact]
    public void The_header_matches_one_that_was_computed_by_hand()
    {
        // printf '{body={a=s:x\nb=n:1\n}\ntimestamp=s:%s\n}\n' 2024-03-01T12:00:00.007Z[UTC] | md5sum
        var timestamp = Signature.Timestamp(new DateTime(2024, 3, 1, 12, 0, 0, 7, DateTimeKind.Utc));
        var header = Signature.ComputeSignature("""{"b":1,"a":"x"}""", timestamp);
        Assert.Equal("""{"sig":"043C97F95B06E8B872E4E15D7A099BBD","timestamp":"2024-03-01T12:00:00.007Z[UTC]"}""", Encoding.UTF8.GetString(Convert.FromBase64String(header)));
    }

    [Fact]
    public void Credentials_are_converted_to_and_from_header_values()
    {
        Assert.Equal("Basic dTpw", new AuthBasic("u", "p").ToValue());
        var key = new AuthApiKey();
        Assert.False(key.FromValue("Bearer x"));
        Assert.True(key.FromValue("API-KEY AbC"));
        Assert.Equal("Api-Key abc", key.ToValue());
    }

    [Theory]
    [InlineData("""{"token":"a\"b","name":"n"}""", """{"token":"***","name":"n"}""")]
    [InlineData("""{"data":"{\"sharedSecret\":\"x\",\"n\":\"y\"}"}""", """{"data":"{\"sharedSecret\":\"***\",\"n\":\"y\"}"}""")]
    [InlineData("""{"headers":{"Authorization":"Bearer x"},"tokens":7}""", """{"headers":{"Authorization":"***"},"tokens":7}""")]
    public void Secrets_are_masked_wherever_they_occur(string text, string masked) => Assert.Equal(masked, Secrets.Mask(text));
}
