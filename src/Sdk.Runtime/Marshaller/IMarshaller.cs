namespace Rpc.Marshaller;

/// <summary>Turns values into their wire form and back.</summary>
public interface IMarshaller<T>
{
    T Marshal<I>(I data);
    O Unmarshal<O>(T data);
}

/// <summary>The wire form is JSON text.</summary>
public interface IJsonMarshaller : IMarshaller<string>;

/// <summary>The wire form is bytes.</summary>
public interface IBinaryMarshaller : IMarshaller<byte[]>;
