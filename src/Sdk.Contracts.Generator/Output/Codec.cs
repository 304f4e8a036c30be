using System;
using static Contracts.Output.Names;

namespace Contracts.Output;

/// <summary>
/// The class that the JSON library asks for a type. The work is done by two static functions, which the
/// codecs of surrounding types call without asking anybody.
/// </summary>
internal static class Codec
{
    public static void Generate(Code code, string type, bool isStruct, Action<Code> write, Action<Code> read, Action<Code>? rest = null)
    {
        var nullable = isStruct ? type : type + "?";
        code.Block($"public sealed class {CodecOf(type)} : {Marshaller}JsonNetConverter<{type}>", () =>
        {
            code.Line($"public override void WriteJson({WriterParameter}, {nullable} value, {Json}JsonSerializer serializer) => Write(writer, value);");
            code.Line($"public override {type} ReadJson({ReaderParameter}, global::System.Type objectType, {nullable} existingValue, bool hasExistingValue, {Json}JsonSerializer serializer) => Read(reader);");
            code.Block($"public static void Write({WriterParameter}, {nullable} value)", () => write(code));
            code.Block($"public static {type} Read({ReaderParameter})", () => read(code));
            rest?.Invoke(code);
        });
    }
}
