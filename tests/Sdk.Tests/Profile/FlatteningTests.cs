using System;
using System.Collections.Generic;
using System.Linq;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Vandrel.KZ.Mediator.PlayerProfile;

namespace Sdk.Tests.Profile;

public class FlatteningTests
{
    private readonly JsonFlattenizer flattenizer = new();

    [Theory]
    [InlineData(
        "{'level':57,'name':'a.b','flags':[true,null],'pos':{'x':1.5},'box':{},'bag':[],'k.e[y]':'v'}",
        @"level:long=57 name:str=a.b flags.[0]:bool=True flags.[1]:null=null pos.x:float=1.5 box:agg=obj bag:agg=arr k\.e\[y\]:str=v")]
    [InlineData("57", ":long=57")]
    [InlineData("['007',0.1]", "[0]:str=007 [1]:float=0.10000000000000001")]
    [InlineData("{'[0]':1}", @"\[0\]:long=1")]
    public void Json_is_flattened_to_one_entry_per_value_and_rebuilt(string json, string entries)
    {
        Assert.Equal(Map(entries).ToList(), flattenizer.JsonToDictionary(JToken.Parse(json)).ToList());
        Assert.True(flattenizer.ToJson(Map(entries), out var rebuilt));
        Assert.True(JToken.DeepEquals(JToken.Parse(json), rebuilt));
    }

    [Fact]
    public void Long_lists_keep_their_order()
    {
        var rows = JToken.FromObject(Enumerable.Range(0, 25).Select(row => Enumerable.Range(row, 12)));
        Assert.True(flattenizer.ToJson(flattenizer.JsonToDictionary(rows), out var rebuilt));
        Assert.Equal(rows.ToString(), rebuilt.ToString());
    }

    [Theory]
    [InlineData("", null)]
    [InlineData("a=1", null)]
    [InlineData(":long=57 a:long=1", "57")]
    [InlineData("$x:long=1 :long=57", null)]
    [InlineData("a:long=x b:float=x c:bool=yes d:agg=x e:date=1", "{'a':0,'b':0.0,'c':false}")]
    [InlineData("a.[0]:long=1 a.b:long=2 c.d:long=3 c.d.e:long=4", "{'a':[1],'c':{'d':3}}")]
    [InlineData("[0]:long=1 [2000000000]:long=2 [-1]:long=3", "[1]")]
    [InlineData("a:long=1 b.[2].[2]:long=2", "{'a':1}")]
    [InlineData(@"\:long=1 ..:long=2", @"{'':{'':{'':2}},'\\':1}")]
    public void Invalid_and_conflicting_entries_are_dropped(string entries, string? json)
    {
        Assert.Equal(json != null, flattenizer.ToJson(Map(entries), out var rebuilt));
        Assert.Equal(json, rebuilt?.ToString(Formatting.None).Replace('"', '\''));
    }

    [Fact]
    public void A_malicious_map_cannot_create_huge_json()
    {
        var map = Enumerable.Range(0, 2000).ToDictionary(i => $"k{i}.[1999].[1999]:long", _ => "1");
        map[string.Join('.', Enumerable.Repeat("a", 100_000)) + ":long"] = "1";
        Assert.True(flattenizer.ToJson(map, out var rebuilt));
        Assert.InRange(((JObject)rebuilt).Descendants().Count(), 1, 4 * map.Count);
    }

    [Theory]
    [InlineData("$public", true)]
    [InlineData("stats", false)]
    public void Only_the_record_named_public_is_public(string key, bool isPublic)
    {
        var record = new CofferRecordsConverter().JsonToCofferRecord(key, JToken.Parse("{'wins':3}"));
        Assert.Equal((key, isPublic, "data", DateTime.MinValue), (record.Id.Id, record.IsPublic, record.Tags.Single().Value, record.Updated));
        Assert.Equal(Map("wins:long=3"), record.Values);
    }

    private static Dictionary<string, string> Map(string entries) =>
        entries.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(entry => entry.Split('=')).ToDictionary(pair => pair[0], pair => pair[1]);
}
